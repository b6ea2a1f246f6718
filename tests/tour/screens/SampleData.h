#pragma once
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

// Functions for test scenes that start without the title and a login.

// Loads the texts of a language, given as a row of the language table: 2 Japanese, 3 English, 4 Traditional
// Chinese.
inline void LoadTexts(int language) {
    auto& texts = game::TextManager::Instance();
    texts.NowLangauage = language;
    texts.LoadMasterText();
}

// Loads the sample tables with their English texts, unless that has been done, and puts all assets on the
// device.
inline void LoadSampleData() {
    if (game::TextManager::Instance().IsKeyCheck("SIDEMENU_TITLE_HOME")) return;
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    LoadTexts(3);
    game::AssetBundleManager::Instance()->Initialize();
    InstallAssetBundles();
}
