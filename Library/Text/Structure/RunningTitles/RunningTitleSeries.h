// The series of a document, and which pages are in which:
//
//   series         S0  S1  S2 ...        each with the list of its pages
//   seriesOfPage   page -> identifier    tells the same as the lists of pages
#pragma once

#include "BrevoObjects/IdentifiedObjects.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Structure/PageRecords/PageInfoArray.h"
#include "Text/Structure/RunningTitles/RunningTitleSeriesText.h"

class CRunningTitleSeriesArray;

class CRunningTitleSeries : public IRunningTitleSeries {
public:
    // With a new identifier.
    explicit CRunningTitleSeries(const CRunningTitleSeriesArray* array);

    CRunningTitleSeriesId GetId() const override { return id; }
    const IRunningTitleSeriesArray* GetSeriesArray() const override;
    bool IsEqualOddAndEven() const override { return headers.AreEqual() && footers.AreEqual(); }
    IRunningTitleSeriesText* CreateHeader() override;
    IRunningTitleSeriesText* CreateHeaderOnOdd() override;
    IRunningTitleSeriesText* GetHeaderOnOdd() override { return headers.OnOdd; }
    IRunningTitleSeriesText* CreateHeaderOnEven() override;
    IRunningTitleSeriesText* GetHeaderOnEven() override { return headers.OnEven; }
    IRunningTitleSeriesText* CreateFooter() override;
    IRunningTitleSeriesText* CreateFooterOnOdd() override;
    IRunningTitleSeriesText* GetFooterOnOdd() override { return footers.OnOdd; }
    IRunningTitleSeriesText* CreateFooterOnEven() override;
    IRunningTitleSeriesText* GetFooterOnEven() override { return footers.OnEven; }
    int GetPageCount() const override { return pages.Size(); }
    unsigned GetPage(int index) const override { return pages[index]; }
    void AddPage(unsigned pageId) const override;
    bool DeletePage(unsigned pageId) const override;
    int GetPageNumber(unsigned pageId) const override;
    TPageNumberType GetPageNumberType(unsigned pageId) const override;

    // The texts; the pages are stored with the array.
    void Serialize(Brv::CArchive& archive) override;

    // For the array, when it was loaded.
    void SetPages(const Brv::CArray<unsigned>& newPages) { pages = newPages; }

private:
    struct CTexts {
        Brv::CPtr<CRunningTitleSeriesText> OnOdd;
        // The same object, where odd and even pages share it.
        Brv::CPtr<CRunningTitleSeriesText> OnEven;

        bool AreEqual() const { return OnOdd == OnEven; }
    };

    CRunningTitleSeriesId id;
    const COwnerLink<const CRunningTitleSeriesArray> array;
    CTexts headers;
    CTexts footers;
    mutable Brv::CArray<unsigned> pages;

    IStyleStorage* styleStorage() const;
    IRunningTitleSeriesText* create(Brv::CPtr<CRunningTitleSeriesText>& text);
    IRunningTitleSeriesText* createForAllPages(CTexts& texts);
    const IPageInfo* findPageInfo(unsigned pageId) const;
    void serializeTexts(Brv::CArchive& archive, CTexts& texts);
    void serializeText(Brv::CArchive& archive, Brv::CPtr<CRunningTitleSeriesText>& text,
        const Brv::CPtr<CRunningTitleSeriesText>* shared);
};

// What the series need of the document.
class IRunningTitleSeriesOwner {
public:
    virtual IStyleStorage* GetStyleStorage() = 0;
    virtual const CPageInfoArray* GetPageInfos() const = 0;

protected:
    ~IRunningTitleSeriesOwner() = default;
};

class CRunningTitleSeriesArray : public IRunningTitleSeriesArray {
public:
    explicit CRunningTitleSeriesArray(const COwnerLink<IRunningTitleSeriesOwner>& owner);

    using IRunningTitleSeriesArray::Item;
    using IRunningTitleSeriesArray::ItemByPageId;

    int Count() const override { return series.Size(); }
    CRunningTitleSeries* Item(int index) override { return series[index]; }
    IRunningTitleSeries* ItemById(CRunningTitleSeriesId id) override { return series.Find(id); }
    IRunningTitleSeries* Create() override { return series.Add(new CRunningTitleSeries(this)); }
    void DeleteAll() override;
    void DeleteEmptySeries() override;
    IRunningTitleSeries* ItemByPageId(unsigned pageId) override;

    void Serialize(Brv::CArchive& archive) override;
    // For the document, once it is loaded: forgets the pages that it has no record of.
    void DropUnknownPages();

    // For the series.
    COwnerLink<const CRunningTitleSeriesArray> Link() const { return anchor.Link(); }
    // Null when the document is gone.
    IRunningTitleSeriesOwner* FindOwner() const { return owner.Find(); }
    // Notes the page for this series and takes it from another one. False when it was noted already.
    bool RegisterPage(unsigned pageId, const CRunningTitleSeriesId& id) const;
    // False when the page is not noted for this series.
    bool UnregisterPage(unsigned pageId, const CRunningTitleSeriesId& id) const;

private:
    const COwnerLink<IRunningTitleSeriesOwner> owner;
    CIdentifiedObjects<CRunningTitleSeries> series;
    mutable Brv::CMap<unsigned, CRunningTitleSeriesId> seriesOfPage;
    COwnerAnchor<const CRunningTitleSeriesArray> anchor{ this };

    void distributePages();
};
