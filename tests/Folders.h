#pragma once
#include <string>

// Where the project's own files stand. Only one source knows the paths, so that a compiler cache serves every copy of the project.
const char* GetContentFolder();
const char* GetTestFolder();

inline const std::string CONTENT_FOLDER = GetContentFolder();
inline const std::string TEST_FOLDER = GetTestFolder();
