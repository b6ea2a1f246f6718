#include "game/models/FootballerAssets.h"

#include <map>
#include <set>

#include "engine/core/ContentNode.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/core/ParseNumber.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/models/PortraitShirt.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

template <>
struct AssetLoader<engine::ModelRef> {
    static engine::ModelRef Load(AssetBundle& bundle, const std::string& asset) {
        const auto* file = bundle.File(asset);
        return file ? engine::Model::Read(*file, asset) : nullptr;
    }
};

// Reads a material from its own file. FindNode and FindPrefab return null, because materials don't refer to
// scene nodes or prefabs.
template <>
struct AssetLoader<engine::MaterialRef> : engine::ReferenceResolver {
    engine::Ptr<engine::SceneObject> FindNode(const engine::ContentNode&) override { return nullptr; }
    engine::Ptr<engine::SceneObject> FindPrefab(const engine::ContentNode&) override { return nullptr; }

    static engine::MaterialRef Load(AssetBundle& bundle, const std::string& asset) {
        TextAsset text = AssetLoader<TextAsset>::Load(bundle, asset);
        if (!text) return nullptr;
        AssetLoader resolver;
        engine::MaterialRef material;
        engine::ReadField(engine::ContentNode::Parse(*text, asset), material, resolver);
        return material;
    }
};

namespace {

constexpr int DefaultFootballerID = FootballerAssets::DefaultFootballerID, DefaultUniformID = 1,
              DefaultLogoID = 1;

// A cache for one kind of asset, such as head models or kit textures.
template <class T>
struct Cache {
    const char* pathFormat;
    std::map<int, T> loaded{};  // loaded assets, keyed by the number in their path
    std::set<int> loading{};    // the numbers in the paths of the assets that are being loaded

    T Find(int number, int fallback) const {
        auto found = loaded.find(number);
        if (found == loaded.end()) found = loaded.find(fallback);
        return found == loaded.end() ? nullptr : found->second;
    }
};

Cache<engine::ModelRef> heads{"footballer/head/head_{0:D7}/head_{0:D7}.fbx"};
Cache<engine::MaterialRef> materials{"footballer/head/head_{0:D7}/materials/mt_skin.mat"};
Cache<engine::TextureRef> faces{"footballer/head/head_{0:D7}/tx_skin_{0:D7}.png"},
    uniforms{"footBaller/uniform/tx_uniform_{0:D5}.png"},
    equipments{"FootBaller/equiptment/tx_equiptment_{0:D4}.png"}, logos{"FootBaller/Logo/tx_logo_{0:D4}.png"};

std::map<int, engine::SpriteRef> portraitShirts;  // overlays for portraits, keyed by uniform ID

// Marks an asset as being loaded, until the load finishes or is cancelled.
template <class T>
struct LoadingMark {
    Cache<T>& cache;
    int number;
    LoadingMark(Cache<T>& cache, int number) : cache(cache), number(number) { cache.loading.insert(number); }
    LoadingMark(const LoadingMark&) = delete;
    ~LoadingMark() { cache.loading.erase(number); }
};

// Loads an asset into the cache. If another routine is already loading the asset, waits for that routine. If
// the asset is missing, loads the asset with the number `fallback`.
template <class T>
engine::Routine Load(Cache<T>* cache, int number, int fallback) {
    co_await engine::Until([cache, number] { return !cache->loading.contains(number); });
    if (cache->loaded.contains(number)) co_return;

    {
        const LoadingMark<T> mark(*cache, number);
        const std::string path = Format(cache->pathFormat, number);
        const T asset =
            co_await AssetBundleManager::Instance()->LoadAsset<T>(AssetBundleLoadType::COMMON, path, nullptr);
        if (asset)
            cache->loaded.emplace(number, asset);
        else
            Debug::LogError("アセットバンドル読み込み失敗", path);
    }
    if (!cache->loaded.contains(number) && number != fallback) co_await Load(cache, fallback, fallback);
}

// The assets that a footballer's appearance requires, identified by the numbers in their file names.
struct AssetNumbers {
    int head, skin, uniform, equipment, logo, defaultEquipment;
};

int ParseHeadNumber(const std::string& text, const char* warning) {
    if (auto number = ParseNumber<int>(text)) return *number;
    Debug::LogWarning(warning, text);
    return DefaultFootballerID;
}

// Returns true if a developer has started a single scene instead of the whole game. In that case,
// `footballerID` is the number of a head model instead of a card ID.
bool IsDevelopmentStart() {
    return GameSceneManager::IsExists() &&
           GameSceneManager::Instance()->CurrentSceneName() == GameSceneName::Non;
}

AssetNumbers NumbersOf(const FootballerAppearance& appearance) {
    AssetNumbers numbers{.head = DefaultFootballerID,
                         .skin = DefaultFootballerID,
                         .uniform = appearance.uniformID,
                         .equipment = appearance.equipmentID,
                         .logo = appearance.logoID};
    if (IsDevelopmentStart()) {
        numbers.head = appearance.footballerID;
        numbers.skin = appearance.footballerID;
    } else if (const auto card = FootballerDatabase::TryGet(appearance.footballerID)) {
        numbers.head = ParseHeadNumber(card->ModelName, " head ID failed = ");
        numbers.skin = ParseHeadNumber(card->TextureName, " texture ID failed = ");
    }

    // The ID of the default boots is also the number of their texture, which includes gloves for keepers.
    numbers.defaultEquipment = ConfigDatabase::GetConfigKeyInt("EQUIPMENT_DEFAULT_SHOES_ITEM_ID");
    if (numbers.equipment <= 1) numbers.equipment = numbers.defaultEquipment;
    if (numbers.logo == 0) numbers.logo = DefaultLogoID;
    return numbers;
}

// Creates the overlay for portraits from the kit's texture, unless it exists or the texture isn't loaded.
void CreatePortraitShirt(int uniformID) {
    auto kit = uniforms.loaded.find(uniformID);
    if (kit == uniforms.loaded.end() || portraitShirts.contains(uniformID)) return;
    portraitShirts[uniformID] = PortraitShirt::Create(*kit->second);
}

}  // namespace

engine::Routine FootballerAssets::Load(engine::Ptr<engine::Component> owner,
                                       FootballerAppearance appearance) {
    const AssetNumbers numbers = NumbersOf(appearance);
    std::vector<engine::RoutineHandle> loads;
    auto startLoad = [&]<class T>(Cache<T>& cache, int number, int fallback) {
        if (!cache.loaded.contains(number))
            loads.push_back(owner->StartRoutine(game::Load(&cache, number, fallback)));
    };
    startLoad(uniforms, numbers.uniform, DefaultUniformID);
    startLoad(equipments, numbers.equipment, numbers.defaultEquipment);
    startLoad(logos, numbers.logo, DefaultLogoID);
    startLoad(heads, numbers.head, DefaultFootballerID);
    startLoad(materials, numbers.skin, DefaultFootballerID);
    startLoad(faces, numbers.skin, DefaultFootballerID);
    co_await engine::WhenAll(std::move(loads));

    // The overlay must be created before the kit is first drawn.
    CreatePortraitShirt(numbers.uniform);
}

engine::SpriteRef FootballerAssets::ShirtForPortrait(int uniformID) {
    auto found = portraitShirts.find(uniformID);
    return found == portraitShirts.end() ? nullptr : found->second;
}

FootballerAssets FootballerAssets::Find(const FootballerAppearance& appearance) {
    const AssetNumbers numbers = NumbersOf(appearance);
    return {.head = heads.Find(numbers.head, DefaultFootballerID),
            .skin = materials.Find(numbers.skin, DefaultFootballerID),
            .face = faces.Find(numbers.skin, DefaultFootballerID),
            .uniform = uniforms.Find(numbers.uniform, DefaultUniformID),
            .equipment = equipments.Find(numbers.equipment, numbers.defaultEquipment),
            .logo = logos.Find(numbers.logo, DefaultLogoID)};
}

std::vector<std::string> FootballerAssets::PathsOf(const FootballerAppearance& appearance) {
    const AssetNumbers numbers = NumbersOf(appearance);
    return {Format(heads.pathFormat, numbers.head), Format(faces.pathFormat, numbers.skin),
            Format(uniforms.pathFormat, numbers.uniform), Format(equipments.pathFormat, numbers.equipment),
            Format(logos.pathFormat, numbers.logo)};
}

void FootballerAssets::CacheClear() {
    heads.loaded.clear();
    materials.loaded.clear();
    faces.loaded.clear();
    uniforms.loaded.clear();
    equipments.loaded.clear();
    logos.loaded.clear();
    portraitShirts.clear();
}

}  // namespace game
