#pragma once
#include "game/assets/AssetBundleManager.h"
#include "game/core/TextManager.h"
#include "game/masterdata/frame/DatabaseManager.h"
#include "game/net/club/UserFootballer.h"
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

inline void SetAllAbilities(game::UserFootballer& footballer, int value) {
    using F = game::UserFootballer;
    for (auto ability :
         {&F::pas_base, &F::dri_base, &F::sho_base, &F::cut_base, &F::tkl_base, &F::blk_base, &F::sav_base,
          &F::rsh_base, &F::fed_base, &F::sep_base, &F::vsn_base, &F::men_base, &F::jdg_base, &F::rea_base})
        footballer.*ability = value;
}
