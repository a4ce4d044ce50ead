/*
 * Makes a folder of unique name under the system's temporary directory and removes it on
 * destruction, where failures are ignored because destructors must not throw.
 */
#include "engine/core/TemporaryFolder.h"
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace engine {

TemporaryFolder::TemporaryFolder()
    : m_path((std::filesystem::temp_directory_path() / "zarn-XXXXXX").string())
{
    if (!mkdtemp(m_path.data()))
        throw std::runtime_error("no temporary folder can be made: " + m_path);
}

TemporaryFolder::~TemporaryFolder()
{
    std::error_code ignored;
    std::filesystem::remove_all(m_path, ignored);
}

}
