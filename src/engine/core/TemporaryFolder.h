#pragma once
#include <string>

namespace engine {

// A new folder, which goes with all that is in it.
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
