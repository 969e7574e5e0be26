// A file in a folder; both are made when they are missing. It is only open while an operation runs. What the
// file system refuses raises IOException.
#pragma once

#include "engine/core/Bytes.h"

namespace Zavel::IO {

class ZVFile {
public:
    ZVFile(const std::string& directoryPath, const std::string& fileName);
    const std::string& DirectoryPath() const { return _directoryPath; }
    const std::string& FilePath() const { return _filePath; }
    const std::string& FileName() const { return _fileName; }

    // Both leave the old content when they fail, or are killed.
    void WriteAllText(std::string_view data) const;
    void WriteAllBytes(ByteView data) const;
    // UTF-8, unless the file begins with the byte-order mark of UTF-16 or UTF-32.
    std::string ReadAllText() const;
    Bytes ReadAllBytes() const;
    std::string GetMd5() const;
    std::string GetSHA256() const;

private:
    std::string _directoryPath, _filePath, _fileName;
};

}  // namespace Zavel::IO
