// Is everything there that the game loads by name? Compares data/ with the kept list (tools/art/list.tsv),
// with the tables that bring pictures of their own, and with every file name that stands in the game's code.
#include "Classes/runtime/FileHelper.h"
#include "engine/base/json.h"
#include "tests/stage.h"

#include "engine/system/plist.h"

#include <fnmatch.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct Data : testing::Test {
    Stage stage;
    std::map<std::string, fs::path> files;
    std::map<std::string, Size> frames; // of all sheets, before trimming

    Data() {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(SOURCE_FOLDER "/data")) {
            if (!entry.is_regular_file()) continue;
            const std::string name = entry.path().filename();
            EXPECT_TRUE(files.emplace(name, entry.path()).second) << name << " stands twice below data/";
        }
        for (const auto& [name, path] : files) {
            if (path.extension() != ".plist") continue;
            const Json::Value sheet = json::member(loadPropertyList(name), "frames");
            for (const std::string& frame : sheet.getMemberNames()) {
                const std::vector<float> size = numbersIn(json::text(sheet[frame], "sourceSize"));
                if (size.size() == 2) frames[frame] = {size[0], size[1]};
            }
        }
    }

    bool has(const std::string& name) const { return files.contains(name) || frames.contains(name); }
};

// "~" about, "<=" at most, ">=" at least, nothing: exactly.
bool fits(Size size, const std::string& rule) {
    const std::vector<float> wish = numbersIn(rule);
    if (wish.size() != 2) return rule.empty();
    const float width = wish[0], height = wish[1];
    const auto near = [](float value, float wished) {
        return std::abs(value - wished) <= std::max(6.0f, wished / 4);
    };
    if (rule.starts_with("~")) return near(size.width, width) && near(size.height, height);
    if (rule.starts_with("<=")) return size.width <= width && size.height <= height;
    if (rule.starts_with(">=")) return size.width >= width && size.height >= height;
    return size == Size{width, height};
}

// A run of black that ends within the first row, and one within the first column.
bool hasMarkers(const Image& image) {
    const auto marked = [&](int length, int stepX, int stepY) {
        const auto at = [&](int i) { return image.at(i * stepX, i * stepY); };
        int i = 0;
        while (i < length && !(at(i)[3] == 255 && at(i)[0] == 0)) ++i;
        const int start = i;
        while (i < length && at(i)[3] != 0) ++i;
        return start < i && i < length;
    };
    return marked(image.width, 1, 0) && marked(image.height, 0, 1);
}

TEST_F(Data, HoldsEveryPictureOfTheList) {
    std::ifstream list(SOURCE_FOLDER "/tools/art/list.tsv");
    int count = 0;
    for (std::string line; std::getline(list, line);) {
        if (line.empty() || line[0] == '#') continue;
        std::istringstream columns(line);
        std::string name, kind, rule;
        std::getline(columns, name, '\t');
        std::getline(columns, kind, '\t');
        std::getline(columns, rule);
        ++count;
        if (const auto frame = frames.find(name); frame != frames.end() && !files.contains(name)) {
            EXPECT_TRUE(fits(frame->second, rule)) << name << " is not " << rule;
        } else if (!files.contains(name)) {
            ADD_FAILURE() << name << " is missing";
        } else if (kind == "picture" || kind == "stretched" || kind == "frame") {
            const Image image = Image::load(name);
            EXPECT_GT(image.width, 0) << name << " cannot be read";
            EXPECT_TRUE(fits({float(image.width), float(image.height)}, rule)) << name << " is not " << rule;
            EXPECT_TRUE(kind != "stretched" || hasMarkers(image)) << name << " has no markers";
        }
    }
    EXPECT_GT(count, 2000);
}

TEST_F(Data, HoldsThePicturesOfHeroesAndGoods) {
    for (const auto& [name, path] : files) {
        if (path.extension() != ".json") continue;
        if (name.starts_with("gen_")) {
            const Json::Value hero = FileHelper::loadJson(name);
            const int head = json::integer(hero, "headId");
            std::vector<const char*> patterns = {"general_%d.webp", "fh_%d.webp"};
            const bool hasPage = head == json::integer(hero, "id"); // foes' captains have none
            if (hasPage) patterns.insert(patterns.end(), {"general_re%d.webp", "sa_%d.webp"});
            for (const char* pattern : patterns)
                EXPECT_TRUE(has(format(pattern, head))) << name << ": " << format(pattern, head);
        }
        if (name.starts_with("eq_")) {
            const std::string picture = "equip_" + name.substr(3, name.size() - 8) + ".png";
            EXPECT_TRUE(has(picture)) << picture;
        }
    }
}

// "king_%d.png" as a pattern of file names.
std::string asGlob(const std::string& name) {
    std::string glob;
    for (size_t i = 0; i < name.size(); ++i) {
        if (name[i] != '%') {
            glob += name[i];
            continue;
        }
        while (i + 1 < name.size() && std::isdigit(name[i + 1])) ++i;
        ++i; // the letter
        glob += '*';
    }
    return glob;
}

bool isFileName(const std::string& text) {
    if (text.find_first_of(" /:,<") != std::string::npos) return false;
    const std::string_view endings[] = {".png", ".webp", ".jpg", ".plist", ".fnt", ".mp3", ".json"};
    return std::any_of(std::begin(endings), std::end(endings), [&](std::string_view ending) {
        return text.size() > ending.size() && text.ends_with(ending);
    });
}

TEST_F(Data, HoldsEveryFileNamedInTheCode) {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(SOURCE_FOLDER "/Classes")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        std::string outside, name;
        while (std::getline(file, outside, '"') && std::getline(file, name, '"')) {
            if (!isFileName(name) || has(name)) continue;
            const std::string glob = asGlob(name);
            const auto fitting = [&](const auto& there) {
                return fnmatch(glob.c_str(), there.first.c_str(), 0) == 0;
            };
            EXPECT_TRUE(glob != name && (std::any_of(files.begin(), files.end(), fitting) ||
                                         std::any_of(frames.begin(), frames.end(), fitting)))
                << entry.path().filename() << ": " << name;
        }
    }
}

} // namespace
