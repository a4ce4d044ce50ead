#pragma once
#include <chrono>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// None when the file is missing or cannot be read.
std::optional<std::string> ReadFile(const std::string& file);

// Writes beside the file, flushes to the disk and puts the new file in the old one's place, so that after a crash there is
// either the old content or the new. The content before last stays beside it under GetLastGoodFile. False when the disk refused.
bool WriteFileSafely(const std::string& file, std::string_view content);
std::string GetLastGoodFile(const std::string& file);

// The same in two steps, for disks that take their time. After the first one the content outlives the program, after the second one a
// power cut, too. Until then keep what was there before, if that had been flushed.
bool ReplaceFile(const std::string& file, std::string_view content, bool keepsLastGood);
bool FlushFile(const std::string& file);

// Keeps a folder, which is made if it must, for this program until that ends. False when another one has it, and does not end in time.
bool ReserveFolder(const std::string& folder, std::chrono::milliseconds patience);

// The names of the plain files in a folder, sorted; none when there is no such folder.
std::vector<std::string> ListFiles(const std::string& folder);

}
