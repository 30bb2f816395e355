// Are the pictures of the kept list (tools/art/list.tsv) there, as large as the game expects them? All other
// names that it loads tools/art/check looks after.
#include "engine/base/json.h"
#include "tests/stage.h"

#include "engine/system/plist.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

using namespace engine;
namespace fs = std::filesystem;

namespace {

// Gathers anew for each test what the list is checked against: the files below data/ by bare name,
// whatever folder they lie in, and the frames of the sheets among them.
struct Data : testing::Test {
    Stage stage;
    std::map<std::string, fs::path> files;
    std::map<std::string, Size> frames; // of all sheets, before trimming

    Data() {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(SOURCE_FOLDER "/data")) {
            if (!entry.is_regular_file()) continue;
            const std::string name = entry.path().filename();
            // A second file of the same name fails the test, but the first path stays and the
            // gathering goes on.
            EXPECT_TRUE(files.emplace(name, entry.path()).second) << name << " stands twice below data/";
        }
        for (const auto& [name, path] : files) {
            if (path.extension() != ".plist") continue;
            const Json::Value sheet = json::member(loadPropertyList(name), "frames");
            for (const std::string& frame : sheet.getMemberNames()) {
                const std::vector<float> size = numbersIn(json::text(sheet[frame], "sourceSize"));
                // A size that isn't two numbers leaves the frame out. Where two sheets name the
                // same frame, the later sheet by file name wins.
                if (size.size() == 2) frames[frame] = {size[0], size[1]};
            }
        }
    }
};

// "~" about, "<=" at most, ">=" at least, nothing: exactly.
bool fits(Size size, const std::string& rule) {
    const std::vector<float> wish = numbersIn(rule);
    // Without two numbers in it a rule fits only when it is empty, and then any size does.
    if (wish.size() != 2) return rule.empty();
    const float width = wish[0], height = wish[1];
    const auto near = [](float value, float wished) {
        // A quarter either way, but never less than 6: 100 lets 75 to 125 pass, 16 lets 10 to 22.
        return std::abs(value - wished) <= std::max(6.0f, wished / 4);
    };
    if (rule.starts_with("~")) return near(size.width, width) && near(size.height, height);
    if (rule.starts_with("<=")) return size.width <= width && size.height <= height;
    if (rule.starts_with(">=")) return size.width >= width && size.height >= height;
    return size == Size{width, height};
}

// A run of black that ends within the first row, and one within the first column.
bool hasMarkers(const Image& image) {
    // Skips to the first opaque pixel without red, then follows the run up to a clear pixel. With
    // 10 pixels and black at 4 and 5, start is 4 and i ends at 6: marked. No black leaves both at
    // 10, and a run up to the edge ends at 10 too; neither counts.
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

TEST_F(Data, HoldsThePicturesOfTheListInTheirSizes) {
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
        // A file goes before a frame of the same name: the frame's size is looked at only when
        // there is no such file.
        if (const auto frame = frames.find(name); frame != frames.end() && !files.contains(name)) {
            EXPECT_TRUE(fits(frame->second, rule)) << name << " is not " << rule;
        } else if (!files.contains(name)) {
            ADD_FAILURE() << name << " is missing";
        } else if (kind == "picture" || kind == "stretched" || kind == "frame") {
            const Image image = Image::load(name);
            EXPECT_GT(image.width, 0) << name << " cannot be read";
            EXPECT_TRUE(fits({float(image.width), float(image.height)}, rule)) << name << " is not " << rule;
            EXPECT_TRUE(kind != "stretched" || hasMarkers(Image::loadPng(name))) << name << " has no markers";
        }
    }
    // A list that couldn't be opened would give no lines and thus no failure, so their number is
    // checked too.
    EXPECT_GT(count, 2000);
}

} // namespace
