// What the recognizer of an engine does when it has read a page, in its simplest form.
#pragma once

#include "Text/Document/IPages.h"

#include <vector>

class IPageStream;

// Puts the lines on the page, which is loaded, as one text block. Each line becomes a paragraph, and each
// letter has its place on the image. Gives the stream of the page's main text.
IPageStream* AddRecognizedText(IPage* page, const std::vector<const wchar_t*>& lines);
