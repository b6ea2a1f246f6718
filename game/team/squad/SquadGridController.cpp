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
    if (GridHelper::IsOnBench(cell))
        return FitToScreen(benchStart + benchStep * static_cast<float>(cell - 101));
    if (cell == SquadGKIndexFromGrid) return FitToScreen({pitchCentreX, keeperY});
    const int row = std::clamp(cell / 10, 1, GridHelper::Rows) - 1, column = std::clamp(cell % 10, 1, 5) - 3;
    return FitToScreen({pitchCentreX + columnWidths[row] * static_cast<float>(column), rowY[row]});
}

// Returns the centre of a cell. If the goalkeeper's cell would extend beyond the bottom of the screen, it is
// moved up.
glm::vec2 CellCentre(int cell) {
    if (GridHelper::IsOnBench(cell)) return FeetPosition(cell) + benchCardOffset;
    const glm::vec2 middle = FeetPosition(cell) + cellOffset;
    return {middle.x, std::max(middle.y, cellMargin + (cellSize.y * VerticalStretch() - ScreenHeight()) / 2)};
}

// Returns the column and row of an image in its atlas. Images with even indices are in the first atlas,
// images with odd indices in the second.
glm::vec2 AtlasCell(int atlasIndex) { return {atlasIndex / 2 % atlasSide, atlasIndex / 2 / atlasSide}; }

std::vector<int> AllCells() {
    std::vector<int> all;
    for (int i = 0; i < GridHelper::Cells; ++i) all.push_back(GridHelper::CellOf(i));
    all.push_back(SquadGKIndexFromGrid);
    all.insert(all.end(), std::begin(SquadBenchIndexFromGrid), std::end(SquadBenchIndexFromGrid));
    return all;
}

}  // namespace

engine::Routine SquadGridController::SetUp(Setting newSetting) {
    if (cells.empty()) CreateCells();
    const int number = ++setUpCount;
    EndDrag();
    for (const Piece& piece : pieces)
        if (piece) engine::DestroyNow(piece->Object());
    pieces.clear();
    FootballerModelController->AllDeleteIfExist();

    setting = std::move(newSetting);
    for (int slot = 0; slot < TeamMembers::SlotCount; ++slot) {
        const int id = std::as_const(*setting.team).Footballer(slot);
        auto member = std::find_if(setting.members.begin(), setting.members.end(),
                                   [id](const TeamMemberFootballer& m) { return m.Id() == id; });
        pieces.push_back(member == setting.members.end()
                             ? nullptr
                             : CreatePiece(std::make_shared<TeamMemberFootballer>(*member), slot, slot));
    }
    MarkDuplicates();
    ShowCaptain(setting.captainID);
    std::vector<FootballerAppearance> appearances;
    for (const Piece& piece : pieces)
        if (piece)
            appearances.push_back(AppearanceOf(*piece->TeamFootballer(), piece->Id() == setting.captainID));
    FootballerModelController->Prepare(appearances);
    for (const Piece& piece : std::vector(pieces)) {
        if (piece) co_await LoadModel(piece);
        if (number != setUpCount) co_return;
    }
}

SquadGridController::Piece SquadGridController::CreatePiece(std::shared_ptr<TeamMemberFootballer> member,
                                                            int slot, int atlasIndex) {
    const int cell = std::as_const(*setting.team).Position(slot);
    auto piece = engine::Instantiate<SquadFootballer>("UI/Squad/Prefabs/SquadFootballer", Pieces);
    piece->Object()->name = "Footballer" + std::to_string(cell);
    piece->transform().SetAnchoredPosition(FeetPosition(cell));
    piece->Shadow = engine::Instantiate("UI/Squad/Prefabs/FootballerShadow", Shadows);
    piece->EffectAnchor = engine::SceneObject::New("EffectAnchor", CombinationEffects);
    piece->EffectAnchor->layer = CombinationEffects->layer;
    piece->EffectAnchor->transform.SetLocalScale(SquadFootballer::ModelScale);
    if (ModelCameras[0]->Target->width == 1) CreateAtlases(piece->ModelImage->transform().Size());
    piece->AtlasIndex = atlasIndex;
    piece->ModelImage->SetTexture(CameraOf(atlasIndex)->Target);
    piece->ModelImage->SetUvRect(glm::vec4(AtlasCell(atlasIndex), 1, 1) / static_cast<float>(atlasSide));
    piece->SetUp({member, slot, cell, setting.teamType, setting.playerType == PlayerType::Self});
    piece->IsMovePossible = setting.isMovable;
    piece->TouchCallback = {this, [this](Piece touched) { OnTouched(touched); }};
    piece->DragStartAction = {this, &SquadGridController::OnDragStart};
    piece->DragAction = {this, &SquadGridController::OnDrag};
    piece->DragEndAction = {this, &SquadGridController::Drop3DFootballerCallback};
    return piece;
}

FootballerAppearance SquadGridController::AppearanceOf(const TeamMemberFootballer& member,
                                                       bool isCaptain) const {
    if (setting.playerType == PlayerType::Self)
        return FootballerAppearance::OfUser(*member.UserFootballerData, isCaptain);
    const int card = member.GetSetFootballerMaster().Id;
    auto teams = TeamManager::Instance();
    std::optional<UniformMaster> kit;
    if (setting.playerType == PlayerType::OpponentUser)
        if (auto club = UserDataManager::Instance()->SearchUserData)
            kit = ItemDatabaseExtention::GetUniformMaster(*club);
    if (!kit)
        kit = UniformDatabase::Get(setting.teamType == TeamType::Challenge
                                       ? teams->ChallengeData.UniformId
                                       : teams->ChampionshipNextMatchData.NextVsUserUniformID);
    return FootballerAppearance::InKit(card, *kit, isCaptain);
}

engine::Routine SquadGridController::LoadModel(Piece piece) {
    const engine::Transform& image = piece->ModelImage->transform();
    const glm::vec2 cellFromCentre = AtlasCell(piece->AtlasIndex) - static_cast<float>(atlasSide) / 2;
    const glm::vec2 feet = (cellFromCentre + image.Pivot()) * image.Size() * SquadFootballer::UnitsPerPixel;
    auto model = co_await FootballerModelController->Load(
        AppearanceOf(*piece->TeamFootballer(), piece->Id() == setting.captainID),
        {.position = {feet, 0},
         .rotation = {6, 180, 0},
         .scale = SquadFootballer::ModelScale,
         .loopStep = idleStepSeconds});
    if (!model) co_return;
    if (!piece) {
        engine::Destroy(model->Object());
        co_return;
    }
    Utility::SetLayerRecursively(model->Object(), CameraOf(piece->AtlasIndex)->Object()->layer);
    piece->SetModel(model);
    piece->SetUpVisibleFootballer(false);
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
        starters.push_back({piece->TeamFootballer()->GetSetFootballerMaster().PersonId, piece->EffectAnchor});
    }
    CombinationController->UpdateCombinationEffects(starters);
}

void SquadGridController::HideCombinationEffectsOf(const Piece& piece) {
    CombinationController->SetActiveEffectObjectBySelectFromCurrent(
        piece->TeamFootballer()->GetSetFootballerMaster().PersonId, false);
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

// Creates the two atlases that the 3D models are rendered to. Models aren't rendered directly to the screen,
// because only render textures are anti-aliased on all devices.
void SquadGridController::CreateAtlases(glm::vec2 imageSize) {
    const glm::ivec2 size = glm::ivec2(glm::ceil(imageSize * engine::Screen::Scale())) * atlasSide;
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

void SquadGridController::ShowCaptain(int id) {
    setting.captainID = id;
    for (const Piece& piece : pieces)
        if (piece) piece->SetCaptain(piece->Id() == id);
}

void SquadGridController::MarkDuplicates() {
    std::map<int, int> persons;
    for (const Piece& piece : pieces)
        if (piece) ++persons[piece->TeamFootballer()->GetSetFootballerMaster().PersonId];
    for (const Piece& piece : pieces)
        if (piece)
            piece->SetDuplicateWarning(setting.playerType == PlayerType::Self &&
                                       persons[piece->TeamFootballer()->GetSetFootballerMaster().PersonId] >
                                           1);
}

void SquadGridController::ChangeFootballers(int slot, std::shared_ptr<UserFootballer> footballer) {
    Piece outgoing = pieces[static_cast<std::size_t>(slot)];
    const int atlasIndex = outgoing ? outgoing->AtlasIndex : slot;
    FormationRules::Replace(*setting.team, slot, footballer->id);
    if (outgoing) {
        HideCombinationEffectsOf(outgoing);
        engine::DestroyNow(outgoing->Object());
    }
    auto member = std::make_shared<TeamMemberFootballer>(footballer);
    Piece piece = pieces[static_cast<std::size_t>(slot)] = CreatePiece(member, slot, atlasIndex);
    MarkDuplicates();
    ShowCaptain(setting.team->user_footballer_captain_id.value_or(0));
    SortByDepth();
    StartRoutine(LoadAndFadeIn(piece));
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
        if (piece->UserFootballerData()->equipment_id != oldEquipment) StartRoutine(LoadAndFadeIn(piece));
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
    using Type = GridArea::OnFootballerGridType;
    const UserFootballer& footballer = *piece->UserFootballerData();
    for (const auto& cell : cells) {
        cell->Object()->SetActive(CanMoveTo(*piece, cell->GridID));
        const FootballerGridPositionType position = GridFromDetailPosition(cell->GridID);
        const bool isField = position != FootballerGridPositionType::None;
        cell->SetGridImage(isField && footballer.isBestPosition(position)    ? Type::Best
                           : isField && footballer.isGoodPositioin(position) ? Type::Good
                                                                             : Type::Normal);
    }
    DragRing->SetActive(true);
    HideCombinationEffectsOf(piece);
    OnDragChanged({piece, nullptr, piece->GridID()});
}

engine::Ptr<GridArea> SquadGridController::CellAt(glm::vec2 point) const {
    engine::Ptr<GridArea> nearest;
    float minDistance = 1;
    for (const auto& cell : cells) {
        if (!cell->Object()->ActiveSelf()) continue;
        const glm::vec2 halfSize =
            GridHelper::IsOnBench(cell->GridID) ? glm::vec2(62, 44) : glm::vec2(68, 54);
        const glm::vec2 offset =
            glm::abs(point - CellCentre(cell->GridID)) / halfSize / glm::vec2(1, VerticalStretch());
        if (float distance = std::max(offset.x, offset.y); distance < minDistance) {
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
    CurrentOnPointerGrid = cell;
    if (cell) cell->SetEnableOnPointerImage(true);
    const int slot = cell ? FormationRules::SlotOn(*setting.team, cell->GridID) : -1;
    const bool isOther = slot >= 0 && slot != piece->Slot();
    const int gridID = cell ? cell->GridID : piece->GridID();
    piece->ShowPowerInCell(gridID);
    OnDragChanged({piece, isOther ? pieces[static_cast<std::size_t>(slot)] : nullptr, gridID});
}

void SquadGridController::Drop3DFootballerCallback(Piece piece) {
    auto target = CurrentOnPointerGrid;
    const int slot = piece->Slot();
    EndDrag();
    if (!target || target->GridID == piece->GridID()) {
        piece->ShowPowerInCell(piece->GridID());
        MovePositionFootballer(piece);
        SortByDepth();
        return;
    }
    const int other = FormationRules::SlotOn(*setting.team, target->GridID);
    FormationRules::MoveTo(*setting.team, slot, target->GridID);
    if (other >= 0) {
        SoundManager::Instance()->PlaySound(SoundResourceID::OXU_SysSE_11);
        std::swap(pieces[static_cast<std::size_t>(slot)], pieces[static_cast<std::size_t>(other)]);
    }
    for (int movedSlot : {slot, other}) {
        Piece movedPiece = movedSlot < 0 ? nullptr : pieces[static_cast<std::size_t>(movedSlot)];
        if (!movedPiece) continue;
        movedPiece->MoveToCell(movedSlot, std::as_const(*setting.team).Position(movedSlot));
        movedPiece->Object()->name = "Footballer" + std::to_string(movedPiece->GridID());
        MovePositionFootballer(movedPiece);
    }
    SortByDepth();
    ShowCaptain(setting.team->user_footballer_captain_id.value_or(0));
    OnChanged();
}

void SquadGridController::EndDrag() {
    if (CurrentOnPointerGrid) CurrentOnPointerGrid->SetEnableOnPointerImage(false);
    CurrentOnPointerGrid = nullptr;
    Cells->SetActive(false);
    DragRing->SetActive(false);
    for (const Piece& piece : pieces)
        if (piece) piece->IsMovePossible = setting.isMovable;
    if (std::exchange(CurrentSelectingFootballer, nullptr)) OnDragChanged({});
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

// Moves the footballer to his cell with an animation, followed by a puff of smoke where he lands.
void SquadGridController::MovePositionFootballer(const Piece& piece) {
    const glm::vec2 target = FeetPosition(piece->GridID());
    piece->MoveAnimated(target);

    auto smoke = engine::Instantiate("UI/Squad/Prefabs/LandingSmoke", Smoke);
    smoke->transform.SetAnchoredPosition(target);
    auto smokeGroup = smoke->Get<engine::CanvasGroup>();
    smokeGroup->SetAlpha(0);
    engine::Tween::Value(smoke, 0, 1,
                         {.seconds = 0.45f,
                          .ease = engine::Ease::QuadOut,
                          .delay = SquadFootballer::MoveFinishTime,
                          .onEnd = {this,
                                    [this, smoke] {
                                        engine::Destroy(smoke);
                                        UpdateCombinationSkillEffect();
                                    }}},
                         {smokeGroup, [smoke, smokeGroup](float progress) {
                              smoke->transform.SetLocalScale(0.4f + progress);
                              smokeGroup->SetAlpha(1 - progress);
                          }});
}

REGISTER_COMPONENT(SquadGridController)

}  // namespace game
