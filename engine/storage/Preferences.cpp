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

constexpr double saveDelay = 1;  // in seconds; prevents frequent writes while a slider is being dragged

struct Store {
    std::optional<json::object> values;  // all preferences by key; loaded on first use
    std::optional<double> changedAt;     // time of the first unsaved change
    // True after a failed write; only the first failure is logged, because the disk may be full for hours.
    bool hasFailed = false;

    Store() {
        RunEveryFrame(Stage::Destruction, [this] {
            if (changedAt && Time::UnscaledNow() - *changedAt >= saveDelay) Preferences::Save();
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
            LogError(std::string("the preferences can't be read and are reset: ") + e.what());
        }
        return {};
    }

    void MarkChanged() {
        if (!changedAt) changedAt = Time::UnscaledNow();
    }

    void Set(std::string_view key, json::value value) {
        json::value& stored = Values()[key];
        const bool isUnchanged = stored == value && stored.kind() == value.kind();
        if (isUnchanged) return;
        stored = std::move(value);
        MarkChanged();
    }
};

// The store is never destroyed, because the frame loop keeps a callback that uses it.
Store& TheStore() {
    static Store& store = *new Store;
    return store;
}

const json::value* Find(std::string_view key) { return TheStore().Values().if_contains(key); }

}  // namespace

int Preferences::GetInt(std::string_view key, int defaultValue) {
    const json::value* value = Find(key);
    return value && value->is_int64() ? int(value->get_int64()) : defaultValue;
}

float Preferences::GetFloat(std::string_view key, float defaultValue) {
    const json::value* value = Find(key);
    return value && value->is_double() ? float(value->get_double()) : defaultValue;
}

std::string Preferences::GetText(std::string_view key, std::string_view defaultValue) {
    const json::value* value = Find(key);
    return std::string(value && value->is_string() ? std::string_view(value->get_string()) : defaultValue);
}

void Preferences::SetInt(std::string_view key, int value) { TheStore().Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { TheStore().Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) {
    TheStore().Set(key, json::string_view(value));
}

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

void Preferences::Delete(std::string_view key) {
    if (TheStore().Values().erase(key) > 0) TheStore().MarkChanged();
}

void Preferences::DeleteAll() {
    TheStore().values.emplace();
    TheStore().MarkChanged();
}

void Preferences::Save() {
    Store& store = TheStore();
    if (!store.changedAt) return;
    store.changedAt.reset();

    try {
        WriteFile(Store::Path(), AsBytes(json::serialize(store.Values())), FileAccess::OwnerOnly);
        store.hasFailed = false;
    } catch (const std::exception& e) {
        store.MarkChanged();  // so that saving is retried after saveDelay
        const bool isFirstFailure = !store.hasFailed;
        store.hasFailed = true;
        if (isFirstFailure) LogError(std::string("the preferences can't be saved: ") + e.what());
    }
}

void Preferences::Reload() {
    TheStore().values.reset();  // they are read again when they are needed
    TheStore().changedAt.reset();
}

}  // namespace engine
