#include "engine/storage/Preferences.h"

#include <boost/json.hpp>
#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/storage/File.h"
#include "engine/storage/Folders.h"

namespace engine {
namespace {

namespace json = boost::json;

constexpr double secondsUntilSaved = 1;  // a slider being dragged doesn't write at every movement

struct Store {
    std::optional<json::object> values;  // absent until first asked for
    std::optional<double> changedAt;
    bool isRefused = false;  // by the disk, which may be full for hours: the log tells it once

    Store() {
        AddStep(Stage::Destruction, [this] {
            if (changedAt && Time::UnscaledNow() - *changedAt >= secondsUntilSaved) Preferences::Save();
        });
    }

    static std::string Path() { return PrivateFolder() + "preferences.json"; }

    json::object& Values() {
        if (!values) values = Read();
        return *values;
    }

    static json::object Read() {
        try {
            if (auto bytes = ReadFile(Path())) return json::parse(AsText(*bytes)).as_object();
        } catch (const std::exception& e) {
            LogError(std::string("the preferences can't be read and start anew: ") + e.what());
        }
        return {};
    }

    void Changed() {
        if (!changedAt) changedAt = Time::UnscaledNow();
    }

    void Set(std::string_view key, json::value value) {
        auto& slot = Values()[key];
        if (slot == value && slot.kind() == value.kind()) return;
        slot = std::move(value);
        Changed();
    }
};

// Never destroyed: the frame loop keeps its step.
Store& TheStore() {
    static Store& store = *new Store;
    return store;
}

const json::value* Find(std::string_view key) { return TheStore().Values().if_contains(key); }

}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) {
    auto* value = Find(key);
    return value && value->is_int64() ? int(value->get_int64()) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    auto* value = Find(key);
    return value && value->is_double() ? float(value->get_double()) : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    auto* value = Find(key);
    return std::string(value && value->is_string() ? std::string_view(value->get_string()) : otherwise);
}

void Preferences::SetInt(std::string_view key, int value) { TheStore().Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { TheStore().Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) {
    TheStore().Set(key, json::string_view(value));
}

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

void Preferences::Delete(std::string_view key) {
    if (TheStore().Values().erase(key) > 0) TheStore().Changed();
}

void Preferences::DeleteAll() {
    TheStore().values.emplace();
    TheStore().Changed();
}

void Preferences::Save() {
    Store& store = TheStore();
    if (!std::exchange(store.changedAt, std::nullopt)) return;
    try {
        WriteFile(Store::Path(), AsBytes(json::serialize(store.Values())), FileAccess::OwnerOnly);
        store.isRefused = false;
    } catch (const std::exception& e) {
        store.Changed();  // tried again a moment later
        if (!std::exchange(store.isRefused, true))
            LogError(std::string("the preferences can't be saved: ") + e.what());
    }
}

void Preferences::Load() {
    TheStore().values.reset();
    TheStore().changedAt.reset();
}

}  // namespace engine
