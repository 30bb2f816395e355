/*
 * Finds resources by their bare file name, and reads and replaces whole files. Files walks the
 * resource folder at the first question and answers from that index until clear(). The free
 * functions work on full paths: replaceFile() writes a draft beside the target and renames it over
 * the old one, and a FolderTurn around reading and replacing keeps other processes that take turns
 * from coming between.
 */
#include "engine/system/files.h"

#include "engine/base/aside.h"
#include "engine/system/log.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

void Files::setResourceFolder(const std::string& folder) {
    if (folder == resourceFolder_) return;
    resourceFolder_ = folder;
    clear();
}

void Files::setPrivateFolder(const std::string& folder) {
    std::error_code error;
    // True only when a folder was made, so one that was already there keeps its permissions.
    if (fs::create_directories(folder, error)) fs::permissions(folder, fs::perms::owner_all, error);
    if (error) log("%s: %s; nothing can be stored", folder, error.message());
    privateFolder_ = folder;
    if (!folder.empty() && folder.back() != '/') privateFolder_ += '/';
}

// Pointers that look() gave out end here; the next question walks the folder again.
void Files::clear() {
    paths_.clear();
    indexed_ = false;
}

const std::string* Files::look(std::string_view name) const {
    if (!indexed_) {
        // Set before the walk, so that a folder that can't be read is logged once and not tried at
        // each question.
        indexed_ = true;
        std::error_code error;
        for (fs::recursive_directory_iterator file(resourceFolder_, error), end; !error && file != end;
             file.increment(error)) {
            if (file->is_directory(error)) continue;
            const std::string path = file->path().string();
            std::string& place = paths_[file->path().filename().string()];
            if (!place.empty()) log("%s and %s have the same name", place, path);
            if (place.empty() || path < place) place = path; // the same one on every machine
        }
        if (error) log("%s: %s", resourceFolder_, error.message());
    }
    // Folders in the name don't count: "ui/ok.png" is looked up as "ok.png". Without a slash
    // rfind() gives npos, and npos + 1 is 0, the whole name.
    const auto found = paths_.find(name.substr(name.rfind('/') + 1));
    return found != paths_.end() ? &found->second : nullptr;
}

std::string Files::find(std::string_view name) const {
    const std::string* path = look(name);
    return path ? *path : std::string();
}

bool Files::exists(std::string_view name) const {
    return look(name);
}

std::vector<std::string> Files::findAll(std::string_view ending) const {
    look({}); // the index is there now
    std::vector<std::string> found;
    for (const auto& [name, path] : paths_) {
        // Compared with the bare file name, not the path; an empty ending takes in every resource.
        if (name.ends_with(ending)) found.push_back(path);
    }
    return found;
}

std::string Files::read(std::string_view name) const {
    const std::string* path = look(name);
    return path ? readFile(*path) : std::string();
}

std::string readFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    struct stat facts {};
    // The size is fixed here: what is added to the file during the reading is left out, and a file
    // that got shorter is cut by the resize() below. Folders and devices give size 0, so the
    // result is empty, as it is for a missing file.
    std::string content(fstat(file, &facts) == 0 && S_ISREG(facts.st_mode) ? size_t(facts.st_size) : 0, '\0');
    size_t size = 0;
    while (size < content.size()) {
        const ssize_t part = ::read(file, &content[size], content.size() - size);
        if (part < 0 && errno == EINTR) continue;
        if (part <= 0) break;
        size += size_t(part);
    }
    close(file);
    content.resize(size);
    return content;
}

namespace {

int openFolderOf(const std::string& path) {
    return open(fs::path(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
}

// Somebody else's file, or a folder.
bool isThereButClosed(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat facts {};
    const bool isFile = file >= 0 && fstat(file, &facts) == 0 && S_ISREG(facts.st_mode);
    if (file >= 0) close(file);
    return !isFile && isThere(path);
}

} // namespace

// The draft lies in the same folder, because rename() swaps a file in one step only within a file
// system. Until then the old content stays as it was, and a failure removes the draft alone.
bool replaceFile(const std::string& path, std::string_view content) {
    const std::string draft = format("%s.%d", path, getpid()); // two running games never write the same one
    const int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool written = file >= 0;
    while (written && !content.empty()) {
        const ssize_t part = write(file, content.data(), content.size());
        // write() may take less than it was given, so the rest goes round again. An interrupted
        // call is repeated; any other error, or no progress, ends it.
        if (part > 0)
            content.remove_prefix(size_t(part));
        else
            written = part < 0 && errno == EINTR;
    }
    // Before the rename, or after a power cut the new name could stand for a file without its
    // content.
    written = written && fsync(file) == 0;
    // close() stands first so that it also runs after a failed write; it can itself report that
    // writing failed.
    if (file >= 0) written = close(file) == 0 && written;
    // What can't be read is moved away instead of overwritten, and if it can't be moved the write
    // fails.
    if (written && isThereButClosed(path)) {
        const std::string aside = putAside(path);
        written = !aside.empty();
        if (written) log("%s can't be read, and is kept as %s", path, aside);
    }
    written = written && rename(draft.c_str(), path.c_str()) == 0;
    if (!written) {
        log("%s: not written: %s", path, std::strerror(errno));
        unlink(draft.c_str());
        return false;
    }
    // The new name is on the disk only with its folder.
    if (const int folder = openFolderOf(path); folder >= 0) {
        // Its result isn't used: the new content is already in place under its name.
        fsync(folder);
        close(folder);
    }
    return true;
}

// The lock is on the folder, since replaceFile() puts a new file in place of the old and a lock on
// the old one would hold nobody back. Each turn opens the folder anew, so a second turn inside a
// first waits for ever, even in one thread. If the folder can't be opened, it goes on without a
// lock.
FolderTurn::FolderTurn(const std::string& path) : folder_(openFolderOf(path)) {
    while (folder_ >= 0 && flock(folder_, LOCK_EX) != 0 && errno == EINTR) {
    }
}
FolderTurn::~FolderTurn() {
    // Closing gives up the lock.
    if (folder_ >= 0) close(folder_);
}

Files& files() {
    static Files files;
    return files;
}

} // namespace engine
