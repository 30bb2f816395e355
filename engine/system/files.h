// The game's files. Resources are found by their bare name, whatever folder of data/ they lie in; private
// files live in a directory of the application's own.
#pragma once

#include "engine/base/names.h"

#include <vector>

namespace engine {

class Files {
public:
    // Once, by the host: where the resources are, and where the application may write (made when missing).
    void setResourceFolder(const std::string& folder);
    void setPrivateFolder(const std::string& folder);

    // A name may carry folders in front, as a path from find() does: only its last part counts.
    std::string find(std::string_view name) const; // the full path, empty when missing; cheap either way
    bool exists(std::string_view name) const;
    std::vector<std::string> findAll(std::string_view ending) const; // full paths
    std::string read(std::string_view name) const; // the whole file; a missing one reads as empty

    // Ends with a slash; empty when there is none.
    const std::string& getPrivateFolder() const { return privateFolder_; }

    void clear(); // the index; made again on the next look-up

private:
    const std::string* look(std::string_view name) const;

    std::string resourceFolder_, privateFolder_;
    mutable NameMap<std::string> paths_;
    mutable bool indexed_ = false;
};

std::string readFile(const std::string& path); // a missing one reads as empty

// Writes a file whole or not at all, also when the process dies while writing. Only this user can read it.
bool replaceFile(const std::string& path, std::string_view content);

// Several games of a player share their private folder. Whoever reads a file there, changes that and writes
// it back waits for his turn first: else what another one has written in between would be gone.
class FolderTurn {
public:
    explicit FolderTurn(const std::string& path);
    ~FolderTurn();
    FolderTurn(const FolderTurn&) = delete;

private:
    const int folder_; // the file's, which is locked
};

Files& files();

} // namespace engine
