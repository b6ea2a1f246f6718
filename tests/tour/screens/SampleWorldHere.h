#pragma once
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "sample/tables/MasterTables.h"
#include "tests/tour/runner/DownloadedAssets.h"

// For scenes that are shown without a title and a login: the sample tables with their texts in a language
// (a row of the language table: 2 Japanese, 3 English, 4 Traditional Chinese), and the downloaded assets.
inline void GiveTexts(int language) {
    auto& texts = game::TextManager::Instance();
    texts.NowLangauage = language;
    texts.LoadMasterText();
}

inline void GiveSampleWorld() {
    if (game::TextManager::Instance().IsKeyCheck("SIDEMENU_TITLE_HOME")) return;
    game::DatabaseManager::Instance()->LoadMasterDataFromBinary(sample::MasterTables::Archive(), "");
    GiveTexts(3);
    game::AssetBundleManager::Instance()->Initialize();
    PutAssetsOnDevice();
}
