#include "practice/world.h"

#include <json/reader.h>
#include <json/writer.h>

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <fstream>

namespace fs = std::filesystem;

namespace practice {

Json::Value parseJson(const std::string& text) {
    Json::Value value;
    std::string errors;
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    try {
        if (!reader->parse(text.data(), text.data() + text.size(), &value, &errors)) return {};
    } catch (const Json::Exception&) { // nested too deep
        return {};
    }
    return value;
}

Json::Value readJson(const fs::path& file) {
    Json::Value value;
    std::string errors;
    if (std::ifstream in(file);
        in && !Json::parseFromStream(Json::CharReaderBuilder(), in, &value, &errors)) {
        note("%s: %s", file.c_str(), errors.c_str());
        return {};
    }
    return value;
}

std::string writeJson(const Json::Value& value) {
    Json::StreamWriterBuilder writer;
    writer["indentation"] = "";
    writer["emitUTF8"] = true;
    return Json::writeString(writer, value);
}

void merge(Json::Value& into, const Json::Value& from) {
    if (!into.isObject() || !from.isObject()) {
        into = from;
        return;
    }
    for (const std::string& name : from.getMemberNames()) merge(into[name], from[name]);
}

void note(const char* format, ...) {
    char line[1024];
    va_list values;
    va_start(values, format);
    std::vsnprintf(line, sizeof line, format, values);
    va_end(values);
    std::fprintf(stderr, "practice server: %s\n", line);
}

namespace {

fs::path findProject(const std::string& given) {
    if (!given.empty()) return given;
    std::error_code error;
    fs::path folder = fs::read_symlink("/proc/self/exe", error);
    while (folder.has_relative_path()) {
        folder = folder.parent_path();
        if (fs::exists(folder / "practice/setup.json", error)) return folder;
    }
    return ".";
}

} // namespace

World::World(const Options& options)
    : options(options), clock(options), project_(findProject(options.project)), luck_(options.seed) {
    if (!options.seed) luck_.seed(std::random_device()());

    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(project_ / "data/tables", error)) {
        files_[entry.path().stem()] = entry.path();
    }
    for (const char* name : {"new_player", "new_day"})
        files_[name] = project_ / "practice" / (name + std::string(".json"));
    setup = readJson(project_ / "practice/setup.json");
    if (files_.size() < 3 || !setup.isObject()) note("no game data in %s", project_.c_str());

    if (!options.save.empty()) document = readJson(options.save);
    if (!document.isObject()) {
        if (fs::exists(options.save, error)) { // somebody may still save what is in it
            note("%s cannot be read and is put aside", options.save.c_str());
            fs::rename(options.save, options.save + ".broken", error);
        }
        document = Json::objectValue;
        document["opened"] =
            Json::Int64((now() + clock.zone()) / kDay * kDay - clock.zone()); // last midnight
        document["nextPlayer"] = 1001;
        document["accounts"] = document["players"] = Json::objectValue;
    }
    // It never goes back, also when it was ahead before: all that players wait for would take so much longer.
    for (const Json::Value& player : document["players"]) {
        if (!player.isObject() || !player["seen"].isInt64()) continue;
        clock.jump(double(std::max<int64_t>(0, player["seen"].asInt64() - now())));
    }
    if (options.hour >= 0) {
        const int64_t second = (now() + clock.zone()) % kDay;
        clock.jump(double((options.hour * kHour - second + kDay) % kDay));
    }
    if (options.season >= 0) {
        const int64_t opened = document["opened"].asInt64(), days = (now() - opened) / kDay;
        document["opened"] = Json::Int64(opened - ((options.season - days) % 4 + 4) % 4 * kDay);
    }
}

void World::save() {
    if (options.save.empty()) return;
    Json::StreamWriterBuilder writer;
    writer["indentation"] = " ";
    writer["emitUTF8"] = true;
    std::string text = Json::writeString(writer, document);
    if (text == saved_) return;

    // The old file stays whole until the new one is.
    const fs::path file = options.save, fresh = options.save + ".new";
    std::error_code error;
    if (file.has_parent_path()) fs::create_directories(file.parent_path(), error);
    std::ofstream out(fresh, std::ios::binary);
    fs::permissions(fresh, fs::perms::owner_read | fs::perms::owner_write, error);
    out << text << '\n';
    out.close();
    if (out) fs::rename(fresh, file, error);
    if (!out || error) {
        note("players cannot be saved in %s", file.c_str());
        return;
    }
    saved_ = std::move(text);
}

const Json::Value& World::table(const std::string& name) {
    const auto [table, isNew] = tables_.try_emplace(name);
    if (const auto file = files_.find(name); isNew && file != files_.end())
        table->second = readJson(file->second);
    return table->second;
}

std::string World::publish(const std::string& kind, const Json::Value& report) {
    Json::Value& next = document["nextReport"];
    next = next.asInt() + 1;
    const std::string id = kind + next.asString();
    publishAs(id, report);
    return id;
}

void World::publishAs(const std::string& id, const Json::Value& report) {
    constexpr size_t kMost = 1000;
    reports_.emplace_back(id, writeJson(report));
    if (reports_.size() > kMost) reports_.pop_front();
}

std::string World::findReport(const std::string& id) const {
    const auto report = std::find_if(reports_.rbegin(), reports_.rend(),
                                     [&](const auto& report) { return report.first == id; });
    return report == reports_.rend() ? "" : report->second;
}

Fault World::faultOf(const std::string& service) const {
    const auto fault = faults.find(service);
    return fault == faults.end() ? Fault::None : fault->second;
}

Json::Value* World::findPlayer(int server, const std::string& openId) {
    for (Json::Value& player : document["players"]) {
        if (player["server"] == server && player["openid"] == openId) return &player;
    }
    return nullptr;
}

Json::Value* World::findPlayerByName(const std::string& name) {
    for (Json::Value& player : document["players"]) {
        if (player["playerInfo"]["nn"] == name) return &player;
    }
    return nullptr;
}

} // namespace practice
