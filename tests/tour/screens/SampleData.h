#pragma once
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

// Loads sample data for test scenes, which skip the title screen and the login.

// Loads the strings of a language, specified by its ID in the language table: 2 for Japanese, 3 for English,
// 4 for Traditional Chinese.
inline void LoadTexts(int language) {
    auto& texts = game::TextManager::Instance();
    texts.NowLangauage = language;
    texts.LoadMasterText();
}

// Loads the master tables of the sample world with their English strings, and copies all asset bundles to the
// device folder. Subsequent calls do nothing.
inline void LoadSampleData() {
    if (game::TextManager::Instance().IsKeyCheck("SIDEMENU_TITLE_HOME")) return;
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    LoadTexts(3);
    game::AssetBundleManager::Instance()->Initialize();
    InstallAssetBundles();
}
