#include "sample/DeviceSettings.h"

#include "engine/device/Device.h"
#include "engine/draw/Gpu.h"
#include "game/core/EncryptUtility.h"
#include "game/core/SaveDataUtility.h"
#include "game/ui/screens/GameManager.h"

namespace sample {

using game::SaveDataUtility;

namespace {

// Reads the saved settings of the device, unless the running client has already done so.
void ReadSettingsOnce() {
    if (game::GameManager::IsExists()) return;

    game::EncryptUtility::EncryptPassphraseFunc = game::GetSavePassphrase;
    SaveDataUtility::Initialize();
}

}  // namespace

void ForgetPlayer() {
    ReadSettingsOnce();
    SaveDataUtility::ResetAccountSettings();
}

void StoreSetting(std::string_view key, int value) {
    ReadSettingsOnce();
    SaveDataUtility::Set(key, value);
    SaveDataUtility::SaveUserData();
}

void UseSystemLanguage() {
    SaveDataUtility::InitialLanguage = LanguageFor(engine::TheDevice().language->Code());
}

void EnableAllGraphics() {
    constexpr int highResolution = 1, withShadows = 1;
    if (!engine::HasGpu()) return;

    StoreSetting(SaveDataUtility::KeyResolution, highResolution);
    StoreSetting(SaveDataUtility::KeyShadow, withShadows);
}

int LanguageFor(std::string_view code) {
    // Chinese has a row for each region. "zh" comes after them and stands for all other regions.
    static constexpr std::pair<std::string_view, int> rowsByPrefix[] = {
        {"zh-HK", 1}, {"zh-MO", 1}, {"zh-TW", 4}, {"zh", 5}, {"ja", 2},
        {"de", 6},    {"fr", 7},    {"it", 8},    {"es", 9},
    };
    constexpr int english = 3;

    for (const auto& [prefix, row] : rowsByPrefix)
        if (code.starts_with(prefix)) return row;
    return english;
}

}  // namespace sample
