/*
 * Gives out two compile-time paths, which the header's strings fetch during static initialization.
 */
#include "tests/Folders.h"

const char* GetContentFolder() { return CONTENT_PATH; }
const char* GetTestFolder() { return TEST_PATH; }
