#!/bin/bash
# Builds the library with the example program and runs it. Installs what a Debian 12 machine
# lacks.
cd "$(dirname "$0")" && . .ci/setup.sh

build release Example
step "running the example"
build/release/bin/Example
