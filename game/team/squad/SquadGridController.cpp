#include "game/team/squad/SquadGridController.h"

#include <map>

#include "engine/anim/Tween.h"
#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/ObjectUtility.h"
#include "game/core/SoundManager.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/net/club/GridHelper.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/UserDataManager.h"
#include "game/team/squad/FormationRules.h"

namespace game {
namespace {

constexpr int noCell = 0;  // in place of a cell number

// Positions of the footballers' feet in reference pixels, relative to the centre of the screen, for a screen
// of the reference height. The pitch is displayed in perspective from behind the goalkeeper, so the columns
// are wider near him. The bench is a column next to the pitch.
constexpr float pitchCentreX = -39, rowY[] = {158, 55, -53, -152, -254}, keeperY = -360;
constexpr float columnWidths[] = {117.5f, 122, 127, 131.5f, 135.8f};
constexpr glm::vec2 benchStart{353, 158}, benchStep{0, -88}, benchCardOffset{0, 108};
constexpr glm::vec2 cellOffset{0, 14};  // from the footballer's feet to the centre of the grid cell
constexpr glm::vec2 cellSize{108, 72};
constexpr float cellMargin = 4;  // minimum space between the goalkeeper's cell and the bottom of the screen

constexpr int atlasSide = 3;  // an atlas contains 3 x 3 images of footballers

// To reduce the CPU load without a GPU, idle animations are updated only every `idleStepSeconds`. They repeat
// after `idleStepCount` updates, so all their frames can be cached.
constexpr float idleStepSeconds = 0.2f;
constexpr int idleStepCount = 36;

// The pitch always begins below the header, and is stretched vertically on screens taller than the reference
// height.
constexpr float pitchTop = 64, pitchHeight = 690;
float ScreenHeight() { return engine::Screen::Size().y / engine::Screen::Scale(); }
float VerticalStretch() { return 1 + (ScreenHeight() - engine::Screen::ReferenceSize.y) / pitchHeight; }

// Converts a position for the reference screen height to the actual screen height.
glm::vec2 FitToScreen(glm::vec2 position) {
    const float fromTop = engine::Screen::ReferenceSize.y / 2 - pitchTop - position.y;
    return {position.x, ScreenHeight() / 2 - pitchTop - fromTop * VerticalStretch()};
}

glm::vec2 FeetPosition(int cell) {
    if (GridHelper::IsOnBench(cell)) {
        const int benchSlot = cell - SquadBenchIndexFromGrid[0];
        return FitToScreen(benchStart + benchStep * static_cast<float>(benchSlot));
    }
    if (cell == SquadGKIndexFromGrid) return FitToScreen({pitchCentreX, keeperY});

    const int row = std::clamp(GridHelper::RowOfCell(cell), 1, GridHelper::Rows) - 1;
    const int column = std::clamp(GridHelper::ColumnOfCell(cell), 1, GridHelper::Columns) - 1;
    const int columnFromCentre = column - GridHelper::Columns / 2;
    const float x = pitchCentreX + columnWidths[row] * static_cast<float>(columnFromCentre);
    return FitToScreen({x, rowY[row]});
}

// Returns the centre of a cell. If the goalkeeper's cell would extend beyond the bottom of the screen, it is
// moved up.
glm::vec2 CellCentre(int cell) {
    if (GridHelper::IsOnBench(cell)) return FeetPosition(cell) + benchCardOffset;
    const glm::vec2 centre = FeetPosition(cell) + cellOffset;
    const float lowestY = cellMargin + (cellSize.y * VerticalStretch() - ScreenHeight()) / 2;
    return {centre.x, std::max(centre.y, lowestY)};
}

// Returns the column and row of an image in its atlas. Images with even indices are in the first atlas,
// images with odd indices in the second.
glm::vec2 AtlasCell(int atlasIndex) {
    const int indexInAtlas = atlasIndex / 2;
    return {indexInAtlas % atlasSide, indexInAtlas / atlasSide};
}

std::vector<int> AllCells() {
    std::vector<int> all;
    for (int i = 0; i < GridHelper::Cells; ++i) all.push_back(GridHelper::CellOf(i));
    all.push_back(SquadGKIndexFromGrid);
    all.insert(all.end(), std::begin(SquadBenchIndexFromGrid), std::end(SquadBenchIndexFromGrid));
    return all;
}

int PersonOf(const SquadGridController::Piece& piece) {
    return piece->TeamFootballer()->GetSetFootballerMaster().PersonId;
}

// Returns how well a cell suits a footballer. All places on the bench are equally suitable.
GridArea::OnFootballerGridType SuitabilityOf(int cell, const UserFootballer& footballer) {
    using enum GridArea::OnFootballerGridType;
    const FootballerGridPositionType position = GridFromDetailPosition(cell);
    if (position == FootballerGridPositionType::None) return Normal;
    if (footballer.isBestPosition(position)) return Best;
    return footballer.isGoodPositioin(position) ? Good : Normal;
}

}  // namespace

engine::Routine SquadGridController::SetUp(Setting newSetting) {
    if (cells.empty()) CreateCells();
    const int setUpNumber = ++setUpCount;
    EndDrag();
    RemovePieces();

    setting = std::move(newSetting);
    CreatePieces();
    MarkDuplicates();
    SetCaptain(setting.captainID);

    PrepareModels();
    const std::vector<Piece> loadedPieces = pieces;  // a copy, because the squad can change in the meantime
    for (const Piece& piece : loadedPieces) {
        if (piece) co_await LoadModel(piece);
        const bool isCancelled = setUpNumber != setUpCount;
        if (isCancelled) co_return;
    }
}

void SquadGridController::RemovePieces() {
    for (const Piece& piece : pieces)
        if (piece) engine::DestroyNow(piece->Object());
    pieces.clear();
    FootballerModelController->AllDeleteIfExist();
}

void SquadGridController::CreatePieces() {
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot) {
        const auto member =
            std::ranges::find(setting.members, setting.team->FootballerId(slot), &TeamMemberFootballer::Id);
        Piece piece;
        if (member != setting.members.end())
            piece = CreatePiece(std::make_shared<TeamMemberFootballer>(*member), slot, slot);
        pieces.push_back(piece);
    }
}

SquadGridController::Piece SquadGridController::CreatePiece(std::shared_ptr<TeamMemberFootballer> member,
                                                            int slot, int atlasIndex) {
    const MatchTeam& team = *setting.team;
    const int cell = team.Cell(slot);
    auto piece = engine::Instantiate<SquadFootballer>("UI/Squad/Prefabs/SquadFootballer", Pieces);
    piece->Object()->name = "Footballer" + std::to_string(cell);
    piece->transform().SetAnchoredPosition(FeetPosition(cell));
    piece->Shadow = engine::Instantiate("UI/Squad/Prefabs/FootballerShadow", Shadows);
    piece->EffectAnchor = engine::SceneObject::New("EffectAnchor", CombinationEffects);
    piece->EffectAnchor->layer = CombinationEffects->layer;
    piece->EffectAnchor->transform.SetLocalScale(SquadFootballer::ModelScale);

    const bool hasAtlases = atlasScale != 0;
    if (!hasAtlases) CreateAtlases(piece->ModelImage->transform().Size());
    piece->AtlasIndex = atlasIndex;
    piece->ModelImage->SetTexture(CameraOf(atlasIndex)->Target);
    piece->ModelImage->SetUvRect(glm::vec4(AtlasCell(atlasIndex), 1, 1) / static_cast<float>(atlasSide));

    piece->SetUp({.member = member,
                  .slot = slot,
                  .cell = cell,
                  .teamType = setting.teamType,
                  .isOwn = setting.playerType == PlayerType::Self});
    piece->IsMovePossible = setting.isMovable;
    piece->TouchCallback = {this, [this](Piece touched) { OnTouched(touched); }};
    piece->DragStartAction = {this, &SquadGridController::OnDragStart};
    piece->DragAction = {this, &SquadGridController::OnDrag};
    piece->DragEndAction = {this, &SquadGridController::Drop3DFootballerCallback};
    return piece;
}

UniformMaster SquadGridController::OpponentKit() const {
    if (setting.playerType == PlayerType::OpponentUser) {
        auto club = UserDataManager::Instance()->SearchUserData;
        const auto kit = club ? ItemDatabaseExtention::GetUniformMaster(*club) : std::nullopt;
        if (kit) return *kit;
    }
    auto teams = TeamManager::Instance();
    const int kitID = setting.teamType == TeamType::Challenge
                          ? teams->ChallengeData.UniformId
                          : teams->ChampionshipNextMatchData.NextVsUserUniformID;
    return UniformDatabase::Get(kitID);
}

FootballerAppearance SquadGridController::AppearanceOf(const SquadFootballer& piece) const {
    const TeamMemberFootballer& member = *piece.TeamFootballer();
    const bool isCaptain = piece.Id() == setting.captainID;
    if (setting.playerType == PlayerType::Self)
        return FootballerAppearance::OfUser(*member.UserFootballerData, isCaptain);
    return FootballerAppearance::InKit(member.GetSetFootballerMaster().Id, OpponentKit(), isCaptain);
}

// Starts loading the models of all footballers at once.
void SquadGridController::PrepareModels() {
    std::vector<FootballerAppearance> appearances;
    for (const Piece& piece : pieces)
        if (piece) appearances.push_back(AppearanceOf(*piece));
    FootballerModelController->PreloadAssets(appearances);
}

engine::Routine SquadGridController::LoadModel(Piece piece) {
    // Place the model where the camera renders it to the footballer's cell of the atlas.
    const engine::Transform& image = piece->ModelImage->transform();
    const glm::vec2 cellFromCentre = AtlasCell(piece->AtlasIndex) - static_cast<float>(atlasSide) / 2;
    const glm::vec2 feet = (cellFromCentre + image.Pivot()) * image.Size() * SquadFootballer::UnitsPerPixel;
    auto model =
        co_await FootballerModelController->Load(AppearanceOf(*piece), {.position = {feet, 0},
                                                                        .rotation = {6, 180, 0},
                                                                        .scale = SquadFootballer::ModelScale,
                                                                        .loopStep = idleStepSeconds});
    if (!model) co_return;
    if (!piece) {  // the footballer was removed while his model was loading
        engine::Destroy(model->Object());
        co_return;
    }

    Utility::SetLayerRecursively(model->Object(), CameraOf(piece->AtlasIndex)->Object()->layer);
    piece->SetModel(model);
    piece->SetUpVisibleFootballer(false);  // hidden until the caller fades it in
}

engine::Routine SquadGridController::SetUpVisibleFootballers(bool isFadeIn) {
    for (const Piece& piece : pieces)
        if (piece) piece->SetUpVisibleFootballer(isFadeIn);
    if (!isFadeIn) {
        CombinationController->DeleteAllCombinationEffect();
        co_return;
    }
    co_await engine::Seconds(SquadFootballer::FootballerFadeInTime);
    UpdateCombinationSkillEffect();
}

void SquadGridController::UpdateCombinationSkillEffect() {
    if (CurrentSelectingFootballer) return;  // the combination effects are updated after the drag
    FootballerCombinationController::Footballers starters;
    for (const Piece& piece : pieces) {
        if (!piece || !piece->GetModel() || GridHelper::IsOnBench(piece->GridID())) continue;
        piece->UpdateGroundObjects();  // moves the anchor of the effects to the footballer's feet
        starters.push_back({PersonOf(piece), piece->EffectAnchor});
    }
    CombinationController->UpdateCombinationEffects(starters);
}

void SquadGridController::HideCombinationEffectsOf(const Piece& piece) {
    CombinationController->SetActiveEffectObjectBySelectFromCurrent(PersonOf(piece), false);
}

void SquadGridController::SetVisible(bool isVisible) {
    for (const auto& object : {Pieces, Shadows, CombinationEffects, FootballerModelController->Object()})
        object->SetActive(isVisible);
    for (const Piece& piece : pieces)
        if (piece && isVisible) piece->SetUpVisibleFootballer(true);
}

void SquadGridController::OnFrame() {
    UpdateCamera();
    if (layoutHeight != ScreenHeight()) UpdateLayout();
    if (atlasScale != engine::Screen::Scale()) RenewAtlases();
}

// Moves the cells and footballers to their positions for the current screen height.
void SquadGridController::UpdateLayout() {
    layoutHeight = ScreenHeight();
    for (const auto& cell : cells) LayOutCell(*cell);
    for (const Piece& piece : pieces)
        if (piece && piece != CurrentSelectingFootballer)
            piece->transform().SetAnchoredPosition(FeetPosition(piece->GridID()));
    UpdateCombinationSkillEffect();
}

// Makes the camera that renders the effects of combination skills cover the whole screen, so that the effects
// appear at the footballers' positions.
void SquadGridController::UpdateCamera() {
    Camera->Orthographic = true;
    Camera->OrthographicSize =
        engine::Screen::Size().y / engine::Screen::Scale() / 2 * SquadFootballer::UnitsPerPixel;
}

// Replaces the atlases after the window size has changed. Otherwise, footballers would be blurred in a larger
// window.
void SquadGridController::RenewAtlases() {
    const auto first = std::ranges::find_if(pieces, [](const Piece& piece) { return bool(piece); });
    if (first == pieces.end()) return;
    CreateAtlases((*first)->ModelImage->transform().Size());
    for (const Piece& piece : pieces)
        if (piece) piece->ModelImage->SetTexture(CameraOf(piece->AtlasIndex)->Target);
}

// Creates the two atlases that the 3D models are rendered to. Models aren't rendered directly to the screen,
// because only render textures are anti-aliased on all devices.
void SquadGridController::CreateAtlases(glm::vec2 imageSize) {
    atlasScale = engine::Screen::Scale();
    const glm::ivec2 size = glm::ivec2(glm::ceil(imageSize * atlasScale)) * atlasSide;
    for (const auto& camera : ModelCameras) {
        camera->Target = std::make_shared<engine::RenderTexture>("", size.x, size.y);
        camera->Target->maxCachedFrames = idleStepCount;
        camera->OrthographicSize =
            imageSize.y * static_cast<float>(atlasSide) / 2 * SquadFootballer::UnitsPerPixel;
    }
}

void SquadGridController::CreateCells() {
    for (int cell : AllCells()) {
        auto area = engine::Instantiate<GridArea>("UI/Squad/Prefabs/GridArea", Cells);
        area->Object()->name = "Cell" + std::to_string(cell);
        area->SetUp(cell);
        LayOutCell(*area);
        cells.push_back(area);
    }
    Cells->SetActive(false);
}

void SquadGridController::LayOutCell(GridArea& cell) {
    cell.transform().SetAnchoredPosition(CellCentre(cell.GridID));
    cell.transform().SetSize(cellSize * glm::vec2(1, VerticalStretch()));
}

SquadGridController::Piece SquadGridController::Find(int footballerID) const {
    for (const Piece& piece : pieces)
        if (piece && piece->Id() == footballerID) return piece;
    return nullptr;
}

int SquadGridController::GetTeamTotalPower() const {
    TeamManager::Members members;
    std::vector<int> positions;
    for (const Piece& piece : pieces) {
        if (!piece || GridHelper::IsOnBench(piece->GridID())) continue;
        members.push_back(*piece->TeamFootballer());
        positions.push_back(piece->GridID());
    }
    return TeamManager::GetTeamModifiedTotalPower(members, positions);
}

void SquadGridController::SetCaptain(int id) {
    setting.captainID = id;
    for (const Piece& piece : pieces) {
        if (!piece) continue;
        piece->SetCaptain(piece->Id() == id);
        UpdateArmband(*piece);
    }
}

// Only the captain's 3D model wears an armband, which is part of the body.
void SquadGridController::UpdateArmband(const SquadFootballer& piece) const {
    const auto& model = piece.GetModel();
    if (!model) return;
    const FootballerAppearance appearance = AppearanceOf(piece);
    if (model->Appearance().bodyType != appearance.bodyType) model->Build(appearance);
}

// Marks footballers in the player's own squad who are the same person.
void SquadGridController::MarkDuplicates() {
    std::map<int, int> cardCounts;  // by person
    for (const Piece& piece : pieces)
        if (piece) ++cardCounts[PersonOf(piece)];
    for (const Piece& piece : pieces) {
        if (!piece) continue;
        const bool isDuplicate = setting.playerType == PlayerType::Self && cardCounts[PersonOf(piece)] > 1;
        piece->SetDuplicateWarning(isDuplicate);
    }
}

void SquadGridController::ChangeFootballers(int slot, std::shared_ptr<UserFootballer> footballer) {
    Piece& place = pieces[static_cast<std::size_t>(slot)];
    const int atlasIndex = place ? place->AtlasIndex : slot;
    FormationRules::Replace(*setting.team, slot, footballer->id);
    if (place) {
        HideCombinationEffectsOf(place);
        engine::DestroyNow(place->Object());
    }
    place = CreatePiece(std::make_shared<TeamMemberFootballer>(footballer), slot, atlasIndex);

    MarkDuplicates();
    SetCaptain(setting.team->user_footballer_captain_id.value_or(0));
    SortByDepth();
    StartRoutine(LoadAndFadeIn(place));
    OnChanged();
}

engine::Routine SquadGridController::LoadAndFadeIn(Piece piece) {
    co_await LoadModel(piece);
    if (piece) piece->SetUpVisibleFootballer(true);
    UpdateCombinationSkillEffect();
}

void SquadGridController::Refresh() {
    for (const Piece& piece : pieces) {
        if (!piece) continue;
        const int oldEquipment = piece->UserFootballerData()->equipment_id;
        piece->Refresh();
        const bool hasNewEquipment = piece->UserFootballerData()->equipment_id != oldEquipment;
        if (hasNewEquipment) StartRoutine(LoadAndFadeIn(piece));
    }
}

void SquadGridController::UpdateFootballerStaminas() {
    for (const Piece& piece : pieces)
        if (piece) piece->UpdateStaminaIcon();
}

void SquadGridController::PlayFootballerAnimation() {
    for (const Piece& piece : pieces)
        if (piece) piece->SetSquadFootballerAnimation();
}

// Functions for dragging footballers to other cells

bool SquadGridController::CanMoveTo(const SquadFootballer& piece, int cell) const {
    return FormationRules::CanMoveTo(*setting.team, piece.Slot(), cell, [this](int id) {
        Piece member = Find(id);
        return member && member->TeamFootballer()->GetBasePosition() == FootballerPositionType::Gk;
    });
}

void SquadGridController::OnDragStart(Piece piece) {
    CurrentSelectingFootballer = piece;
    for (const Piece& other : pieces)  // prevents dragging another footballer with a second finger
        if (other && other != piece) other->IsMovePossible = false;

    Cells->SetActive(true);
    for (const auto& cell : cells) {
        cell->Object()->SetActive(CanMoveTo(*piece, cell->GridID));
        cell->SetGridImage(SuitabilityOf(cell->GridID, *piece->UserFootballerData()));
    }
    DragRing->SetActive(true);
    HideCombinationEffectsOf(piece);
    OnDragChanged({.piece = piece, .cell = piece->GridID()});
}

// Returns the cell under the finger, or null if there is none. The touch areas of cells overlap, so the
// nearest cell is chosen.
engine::Ptr<GridArea> SquadGridController::CellAt(glm::vec2 point) const {
    constexpr glm::vec2 benchTouchArea{124, 88}, pitchTouchArea{136, 108};
    engine::Ptr<GridArea> nearest;
    float minDistance = 1;  // relative to the touch area: 0 is its centre, 1 its edge
    for (const auto& cell : cells) {
        if (!cell->Object()->ActiveSelf()) continue;
        const glm::vec2 halfSize =
            (GridHelper::IsOnBench(cell->GridID) ? benchTouchArea : pitchTouchArea) / 2.0f;
        const glm::vec2 offset =
            glm::abs(point - CellCentre(cell->GridID)) / halfSize / glm::vec2(1, VerticalStretch());
        const float distance = std::max(offset.x, offset.y);
        if (distance < minDistance) {
            nearest = cell;
            minDistance = distance;
        }
    }
    return nearest;
}

void SquadGridController::OnDrag(Piece piece, glm::vec2 point) {
    DragRing->transform.SetAnchoredPosition(piece->transform().AnchoredPosition());
    auto cell = CellAt(point);
    if (cell == CurrentOnPointerGrid) return;
    if (CurrentOnPointerGrid) CurrentOnPointerGrid->SetEnableOnPointerImage(false);
    if (cell) cell->SetEnableOnPointerImage(true);
    CurrentOnPointerGrid = cell;

    const int gridID = cell ? cell->GridID : noCell;
    const int occupantSlot = cell ? FormationRules::SlotInCell(*setting.team, gridID) : -1;
    const bool isOccupied = occupantSlot >= 0 && occupantSlot != piece->Slot();
    OnDragChanged({.piece = piece,
                   .cell = gridID,
                   .occupant = isOccupied ? pieces[static_cast<std::size_t>(occupantSlot)] : nullptr});
}

// Ends a drag: moves the footballer to the cell under the finger or, if there is none, back to his own cell.
void SquadGridController::Drop3DFootballerCallback(Piece piece) {
    auto target = CurrentOnPointerGrid;
    EndDrag();
    if (target && target->GridID != piece->GridID()) {
        MovePiece(piece->Slot(), target->GridID);
        return;
    }
    MovePositionFootballer(piece);
    SortByDepth();
}

// Moves the footballer in a slot to another cell. If that cell is occupied, the two footballers swap places.
void SquadGridController::MovePiece(int slot, int cell) {
    const int occupantSlot = FormationRules::SlotInCell(*setting.team, cell);
    const bool isOccupied = occupantSlot >= 0;
    FormationRules::MoveTo(*setting.team, slot, cell);
    if (isOccupied) {
        SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_11);
        std::swap(pieces[static_cast<std::size_t>(slot)], pieces[static_cast<std::size_t>(occupantSlot)]);
    }

    MoveToNewCell(slot);
    if (isOccupied) MoveToNewCell(occupantSlot);
    SortByDepth();
    SetCaptain(setting.team->user_footballer_captain_id.value_or(0));
    OnChanged();
}

// Displays the footballer in a slot in the cell that the squad specifies for this slot.
void SquadGridController::MoveToNewCell(int slot) {
    const Piece piece = pieces[static_cast<std::size_t>(slot)];
    if (!piece) return;

    const MatchTeam& team = *setting.team;
    const int cell = team.Cell(slot);
    piece->MoveToCell(slot, cell);
    piece->Object()->name = "Footballer" + std::to_string(cell);
    MovePositionFootballer(piece);
}

void SquadGridController::EndDrag() {
    if (CurrentOnPointerGrid) CurrentOnPointerGrid->SetEnableOnPointerImage(false);
    CurrentOnPointerGrid = nullptr;
    Cells->SetActive(false);
    DragRing->SetActive(false);
    for (const Piece& piece : pieces)
        if (piece) piece->IsMovePossible = setting.isMovable;

    const bool wasDragging = IsDraggingFootballer();
    CurrentSelectingFootballer = nullptr;
    if (wasDragging) OnDragChanged({});
}

// Sorts the footballers by depth, so those closer to the viewer are drawn in front of the others.
void SquadGridController::SortByDepth() {
    std::vector<Piece> order = pieces;
    std::erase_if(order, [](const Piece& p) { return !p; });
    std::stable_sort(order.begin(), order.end(), [](const Piece& a, const Piece& b) {
        return FeetPosition(a->GridID()).y > FeetPosition(b->GridID()).y;
    });
    for (std::size_t i = 0; i < order.size(); ++i) order[i]->Object()->SetSiblingIndex(static_cast<int>(i));
}

// Moves the footballer to his cell with an animation, followed by a puff of smoke where he lands. The effects
// of his combination skills are hidden until then.
void SquadGridController::MovePositionFootballer(const Piece& piece) {
    HideCombinationEffectsOf(piece);
    const glm::vec2 target = FeetPosition(piece->GridID());
    auto land = [this, target] {
        PlayLandingSmoke(target);
        UpdateCombinationSkillEffect();
    };
    piece->MoveAnimated(target, {this, land});
}

void SquadGridController::PlayLandingSmoke(glm::vec2 position) {
    auto smoke = engine::Instantiate("UI/Squad/Prefabs/LandingSmoke", Smoke);
    smoke->transform.SetAnchoredPosition(position);
    auto smokeGroup = smoke->Get<engine::CanvasGroup>();

    auto dissolve = [smoke, smokeGroup](float progress) {
        smoke->transform.SetLocalScale(0.4f + progress);
        smokeGroup->SetAlpha(1 - progress);
    };
    auto finish = [smoke] { engine::Destroy(smoke); };
    engine::Tween::Value(smoke, 0, 1,
                         {.seconds = 0.45f, .ease = engine::Ease::QuadOut, .onEnd = {smoke, finish}},
                         {smokeGroup, dissolve});
}

REGISTER_COMPONENT(SquadGridController)

}  // namespace game
