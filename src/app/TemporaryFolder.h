#pragma once
#include <string>

namespace zarn {

// Where a player's files stand who leaves nothing behind.
class TemporaryFolder {
public:
    TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder();

    const std::string& GetPath() const { return m_path; }

private:
    std::string m_path;
};

}
