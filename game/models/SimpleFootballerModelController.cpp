#include "game/models/SimpleFootballerModelController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "engine/resources/Resources.h"
#include "game/assets/AssetBundleManager.h"
#include "game/core/Format.h"
#include "game/core/ObjectUtility.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/equipment/MasterEquipmentDatabase.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/models/EmblemView.h"
#include "game/models/ShirtPrint.h"
#include "game/net/UserFootballer.h"
#include "game/team/TeamManager.h"

namespace game {
namespace {

constexpr const char* StandIn = "1000101";
constexpr const char* UsualPose = "idle_hands_on_hips";

std::string Head(const std::string& modelName) {
    std::string file = Format("Footballers/head_{0:D7}", std::atoi(modelName.c_str()));
    return engine::Resources::File(file, {".glb"}).empty() ? Head(StandIn) : file;
}

engine::TextureRef Picture(const char* format, int number, int usual) {
    std::string file = Format(format, number);
    const bool isThere = !engine::Resources::File(file, {".png"}).empty();
    return engine::Resources::Texture(isThere ? file : Format(format, usual));
}

int EquipmentTexture(int itemID) {
    auto item = ItemDatabase::Get(itemID);
    return MasterEquipmentDatabase::Get(item.ItemParam1).Texture;
}

bool IsKeeperBody(BodyType body) { return body == BodyType::GK || body == BodyType::CaptainGK; }

}  // namespace

BodyType FootballerLook::BodyFor(bool isGoalKeeper, bool isCaptain, BodyType fieldPlayer) {
    if (isGoalKeeper) return isCaptain ? BodyType::CaptainGK : BodyType::GK;
    if (!isCaptain) return fieldPlayer;
    return fieldPlayer == BodyType::FPShort ? BodyType::CaptainShort : BodyType::CaptainLong;
}

FootballerLook FootballerLook::OfUser(const UserFootballer& footballer, bool isCaptain) {
    auto club = TeamManager::Instance();
    const bool isKeeper = footballer.GetBasePosition() == FootballerPositionType::Gk;
    FootballerLook look;
    look.footballerID = footballer.footballer_id;
    look.bodyType = BodyFor(isKeeper, isCaptain, club->UserBodyType);
    look.uniformID = isKeeper ? club->UserKeeperUniformID : club->UserFiledPlayerUniformID;
    look.logoID = isKeeper ? club->UserKeeperLogoID : club->UserFiledPlayerLogoID;
    if (int item = footballer.equipment_id) look.equipmentID = EquipmentTexture(item);
    return look;
}

FootballerLook FootballerLook::InKit(int footballerID, const UniformMaster& kit, bool isCaptain) {
    const bool isKeeper = FootballerDatabaseExtension::GetBasePosition(
                              FootballerDatabase::Get(footballerID)) == FootballerPositionType::Gk;
    BodyType sleeves =
        kit.Sleeve1 == static_cast<int>(BodyType::FPShort) ? BodyType::FPShort : BodyType::FPLong;
    FootballerLook look;
    look.footballerID = footballerID;
    look.bodyType = BodyFor(isKeeper, isCaptain, sleeves);
    look.uniformID = isKeeper ? kit.GkTexture1 : kit.Texture1;
    look.logoID = isKeeper ? kit.GkChestLogo1 : kit.ChestLogo1;
    return look;
}

void SimpleFootballerModelController::Build(const FootballerLook& newLook) {
    look = newLook;
    FootballerMaster card = FootballerDatabase::Get(look.footballerID);
    const std::string head = Head(card.ModelName);
    if (!figure) figure = Object()->AddComponent<engine::Figure>();
    figure->Materials.clear();
    auto add = [this](const char* name, engine::TextureRef texture) -> engine::Material& {
        auto material = std::make_shared<engine::Material>();
        material->Name = name;
        material->Texture = std::move(texture);
        material->Look = engine::Material::Kind::Stepped;
        figure->Materials.push_back(material);
        return *material;
    };
    const char* configured =
        IsKeeperBody(look.bodyType) ? "EQUIPMENT_DEFAULT_GLOBE_ITEM_ID" : "EQUIPMENT_DEFAULT_SHOES_ITEM_ID";
    const int usualEquipment = ConfigDatabase::GetConfigKeyInt(configured);
    add("mt_body", Picture("Footballers/tx_uniform_{0:D5}", look.uniformID, 11));
    add("mt_equipment", Picture("Footballers/tx_equiptment_{0:D4}",
                                look.equipmentID > 1 ? look.equipmentID : usualEquipment, usualEquipment));
    std::string skin = Format("Footballers/tx_skin_{0:D7}", std::atoi(card.TextureName.c_str()));
    if (engine::Resources::File(skin, {".png"}).empty()) skin = std::string("Footballers/tx_skin_") + StandIn;
    add("mt_skin", engine::Resources::Texture(skin));

    add("mt_logo", nullptr);
    engine::MaterialRef chest = figure->Materials.back();
    chest->Look = engine::Material::Kind::TransparentUnlit;
    chest->Tint.a = 0;
    auto print = [&](const char* name, engine::TextureRef texture) {
        if (!texture) return;
        auto& material = add(name, std::move(texture));
        material.Look = engine::Material::Kind::TransparentUnlit;
        material.Tint = look.backColor;
    };
    if (!look.isTransparentForNameAndNumber) {
        if (look.backNumber > 0) {
            print("mt_number", ShirtPrint::Number(look.backNumber));
            if (auto& number = *figure->Materials.back(); number.Name == "mt_number")
                number.Scale = {4, 3.2f}, number.Offset = {0.11f, -2};  // as its place on the shirt wants it
        }
        if (!look.backName.empty()) print("mt_name1", ShirtPrint::Name(look.backName));
    }
    figure->Show({engine::Model::Load(Format("Footballers/body_{0:D5}", static_cast<int>(look.bodyType))),
                  engine::Model::Load(head)});
    Object()->tag = Tag;

    if (!animator) {
        animator = Object()->AddComponent<engine::Animator>();
        animator->Motions = engine::MotionTable::Load("Footballers/footballer");
    }
    logo.Stop();
    logo = StartRoutine(LoadLogo(look.logoID > 0 ? look.logoID : 1, chest));
}

// The club's emblem on the chest shows when it has been loaded.
engine::Routine SimpleFootballerModelController::LoadLogo(int logoID, engine::MaterialRef chest) {
    co_await AssetBundleManager::Instance()->LoadAsset<engine::TextureRef>(
        AssetBundleLoadType::COMMON, Format(EmblemView::EmblemPath, logoID), Object(),
        {this,
         [chest](engine::TextureRef emblem) {
             chest->Texture = emblem;
             chest->Tint.a = 1;
         }},
        nullptr);
}

void SimpleFootballerModelController::SetObjectLayer(const std::string& layerName) {
    Utility::SetLayerRecursively(Object(), engine::RenderLayers::Number(layerName));
}

void SimpleFootballerModelController::SetAnimation(const std::string& motion) {
    animator->Play(animator->Motions->model->FindMotion(motion) ? motion : UsualPose);
}

void SimpleFootballerModelController::SetAnimatorTrigger(const std::string& trigger) {
    animator->Trigger(trigger);
}

void SimpleFootballerModelController::FadeTo(float alpha, float seconds) {
    auto renderer = Renderer();
    if (seconds <= 0)
        renderer->Alpha = alpha;
    else
        engine::Tween::Value(Object(), renderer->Alpha, alpha, {.seconds = seconds},
                             {renderer, [renderer](float value) { renderer->Alpha = value; }});
}

REGISTER_COMPONENT(SimpleFootballerModelController)

}  // namespace game
