/*
 * Fills a scene with one kind of model or image, chosen by `Kind` on the first frame, after the
 * sample data that the figures are built from. For persons, kits and bodies, AddFigure counts a
 * request and starts a Load routine, which counts the finished model; OnLateFrame compares the two
 * counters and creates the object "AllLoaded" once they match. Emblems and flags are views that
 * already exist in the scene and only get their IDs. Bonds load their models one after another
 * without the counters, because the lines need the complete list of players.
 */
#include <iterator>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "engine/draw/MeshRenderer.h"
#include "game/cards/EmblemView.h"
#include "game/cards/NationalFlagView.h"
#include "game/masterdata/equipment/UniformDatabase.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/models/FootballerCombinationController.h"
#include "game/models/FootballerModelParentController.h"
#include "tests/tour/screens/SampleData.h"

namespace {

using game::FootballerAppearance;

// A test screen that displays all models or images of one kind, for visual checks. The property `Kind`
// selects the kind: "Persons" (next to the portraits on their cards), "Kits", "Bodies", "Emblems" (and
// flags), or "Bonds" (the lines between footballers who share a special skill).
class FigureGallery : public engine::Component {
public:
    void OnFirstFrame() override {
        LoadSampleData();
        // ShowPersons and ShowBonds wait for assets, so they run as routines; the others finish
        // within this call. An unknown kind displays nothing.
        if (Kind == "Persons") StartRoutine(ShowPersons());
        if (Kind == "Kits") ShowKits();
        if (Kind == "Bodies") ShowBodies();
        if (Kind == "Emblems") ShowEmblems();
        if (Kind == "Bonds") StartRoutine(ShowBonds());
    }

    void OnLateFrame() override {
        // The test for 0 covers the kinds that don't use AddFigure: their counters stay at 0, so
        // "AllLoaded" doesn't appear for them.
        if (loadedCount == 0 || loadedCount < requestedCount) return;
        // This makes the object appear only once: `requestedCount` keeps its value, so
        // `loadedCount` can't catch up with it again.
        loadedCount = 0;
        engine::SceneObject::New("AllLoaded");  // scripts wait for this object
    }

private:
    using Placement = game::FootballerModelParentController::Placement;

    // Both parameters are passed by value, because the routine outlives the call in AddFigure,
    // whose arguments are temporary.
    engine::Routine Load(FootballerAppearance look, Placement placement) {
        placement.animation = "idle";
        auto model = co_await Figures->Load(look, placement);
        // Stopping the animation keeps the pose still, so that screenshots don't depend on the
        // time at which a model was loaded.
        model->SelfAnimator()->TimeScale = 0;
        ++loadedCount;
    }
    void AddFigure(const FootballerAppearance& look, glm::vec3 position, float yaw) {
        // The request is counted before the routine starts, so `loadedCount` can't get ahead of
        // it. A yaw of 0 shows the front of the figure, 180 its back.
        ++requestedCount;
        StartRoutine(Load(look, {.position = position, .rotation = {0, 180 + yaw, 0}}));
    }
    engine::Ptr<engine::MeshRenderer> AddQuad(glm::vec3 position, glm::vec2 size, engine::Color color) {
        auto quad = engine::SceneObject::New("Quad", Object())->AddComponent<engine::MeshRenderer>();
        quad->transform().SetLocalPosition(position);
        quad->transform().SetLocalScale({size, 1});
        quad->Mesh = engine::Mesh::BuiltIn("Quad");
        // Each quad gets its own material, so a texture set on one portrait doesn't appear on the
        // others.
        quad->Materials = {std::make_shared<engine::Material>(
            engine::Material{.Look = engine::Material::Kind::TransparentUnlit, .Tint = color})};
        return quad;
    }

    // Displays the footballers in rows, one for each person. Each row covers the bodies in the row above it,
    // so only their heads and shoulders are visible.
    engine::Routine ShowPersons() {
        constexpr int columns = 9;
        constexpr glm::vec2 cell(0.88f, 0.52f);
        int number = 0;
        for (const auto& card : game::FootballerDatabase::GetAll()) {
            if (card.Id % 10 != 1) continue;  // only the first card of each person
            const int column = number % columns, row = number / columns;
            // Each row is 2 units closer to the viewer than the row above it. Person 10, for
            // example, is in column 1 of row 1, at (0.88, -0.52, -2).
            const glm::vec3 cellCenter(static_cast<float>(column) * cell.x, -static_cast<float>(row) * cell.y,
                                       -2.0f * row);
            ++number;

            // One strip serves the whole row. It is centered on column 4 and is 10 cells wide,
            // half a cell more than the row on either side. Its depth is halfway between this row
            // and the one above, so it hides the bodies above but not this row's heads and
            // portraits.
            if (column == 0)
                AddQuad(cellCenter + glm::vec3(cell.x * 4, 0, 1), {cell.x * 10, cell.y},
                        *engine::Color::FromHex("#2D1240"));
            // The offset of -1.63 lowers the figure until its head and shoulders are in the cell;
            // the portrait goes to the left of it.
            AddFigure(FootballerAppearance::InKit(card.Id, game::UniformDatabase::Get(1)),
                      cellCenter + glm::vec3(0.2f, -1.63f, 0), 0);
            auto portrait = AddQuad(cellCenter + glm::vec3(-0.2f, 0, 0), {0.5f, 0.5f}, {1, 1, 1});
            portrait->Materials[0]->Texture =
                co_await game::AssetBundleManager::Instance()->LoadAsset<engine::TextureRef>(
                    game::AssetBundleLoadType::COMMON, card.IconName, portrait->Object());
        }
    }

    // Displays a column for each club, with its first kit, second kit and goalkeeper's kit, each from the
    // front and from behind. Each kit is worn by another footballer.
    void ShowKits() {
        float x = 0;
        int card = 10001;
        for (const auto& kit : game::UniformDatabase::GetAll()) {
            // The sleeve value of the first kit selects the body for both outfield kits, while the
            // third version uses the goalkeeper's body.
            const auto outfieldBody = static_cast<game::BodyType>(kit.Sleeve1);
            const struct {
                game::BodyType body;
                int texture, logo;
                const game::MasterText& backColor;
                int nameType;
            } versions[] = {
                {outfieldBody, kit.Texture1, kit.ChestLogo1, kit.BackColor1, kit.NameType1},
                {outfieldBody, kit.Texture2, kit.ChestLogo2, kit.BackColor2, kit.NameType2},
                {game::BodyType::GK, kit.GkTexture1, kit.GkChestLogo1, kit.GkBackColor1, kit.GkNameType1}};
            float y = 0;
            for (const auto& version : versions)
                for (float yaw : {0.0f, 180.0f}) {
                    // The step of 10 leads to the first card of the next person. It comes before
                    // the first use, so the first figure wears card 10011.
                    card += 10;
                    FootballerAppearance look;
                    look.footballerID = card;
                    look.bodyType = version.body;
                    look.uniformID = version.texture;
                    look.logoID = version.logo;
                    look.backColor = *engine::Color::FromHex(version.backColor);
                    // The division drops the last digit. Card 10011 gives 1001 * 7 = 7007, the
                    // remainder 7 and so the number 8; the next cards get 15, 22 and 1, and then
                    // the cycle repeats.
                    look.backNumber = 1 + (card / 10 * 7) % 28;
                    look.backName =
                        game::FootballerDatabaseExtension::GetBackName(game::FootballerDatabase::Get(card));
                    look.isNameArched = version.nameType != 1;
                    AddFigure(look, {x, y, 0}, yaw);
                    y -= 2;
                    // Card 10701 is the last one used; after it, the sequence starts again with
                    // 10011.
                    if (card > 10700) card = 10001;
                }
            x += 1;
        }
    }

    // Displays each body type in its own column, from the front and, 2 units lower, from behind;
    // the yaws -25 and 155 are half a turn apart. All other attributes follow from the column:
    // column 5 has footballer 10111, uniform 61, logo 6 and number 14. The last three columns have
    // arched names, and both names occur in both styles.
    void ShowBodies() {
        int column = 0;
        for (auto body : {game::BodyType::FPLong, game::BodyType::FPShort, game::BodyType::CaptainLong,
                          game::BodyType::CaptainShort, game::BodyType::GK, game::BodyType::CaptainGK}) {
            FootballerAppearance look;
            look.footballerID = 10061 + 10 * column;
            look.bodyType = body;
            look.uniformID = 11 + 10 * column;
            look.logoID = 1 + column;
            look.backNumber = 9 + column;
            look.backName = column % 2 ? "OSTERBY" : "SILVARO";
            look.isNameArched = column > 2;

            const float x = 1.1f * static_cast<float>(column);
            AddFigure(look, {x, 0, 0}, -25);
            AddFigure(look, {x, -2, 0}, 155);
            ++column;
        }
    }

    // The scene determines how many emblems and flags there are. Emblem IDs count up from 1, and
    // the odd ones have their effect enabled. The flags take a card ID, and the step of 80 skips
    // eight persons at a time, for more variety.
    void ShowEmblems() {
        int emblem = 1;
        for (const auto& view : Object()->GetAllInChildren<game::EmblemView>(true)) {
            view->SetUp(emblem, game::CameraSetter::DepthType::Non);
            view->EffectEnabled(emblem % 2);
            ++emblem;
        }

        int card = 10081;
        for (const auto& view : Object()->GetAllInChildren<game::NationalFlagView>(true)) {
            view->SetUpAndSizeSet(card, 86, game::CameraSetter::DepthType::Non);
            card += 80;
        }
    }

    // Displays footballers in their positions on the pitch, with lines between those who share a special
    // skill: three share skill 911, and two share skill 912.
    engine::Routine ShowBonds() {
        game::FootballerCombinationController::Footballers starters;
        // The first entry names the tuple type, and the braced entries after it take the same
        // type. The first value selects the card: person 9 gets 10001 + 90 = 10091.
        for (auto [person, x, y] : {std::tuple(9, -1.6f, 1.6f),
                                    {10, 0.8f, 1.6f},
                                    {6, -0.4f, 0.6f},
                                    {8, 2.1f, -0.4f},
                                    {3, -1.7f, -2.5f},
                                    {2, 1.0f, -2.5f},
                                    {1, -0.4f, -3.4f}}) {
            auto look = FootballerAppearance::InKit(10001 + 10 * person, game::UniformDatabase::Get(1));
            auto model = co_await Figures->Load(
                look, {.position = {x, y, 0}, .rotation = {6, 180, 0}, .scale = 0.48f});
            starters.push_back({person, model->Object()});
        }
        // This call has to wait until all models are loaded, because it receives the complete list
        // of players and their objects.
        Get<game::FootballerCombinationController>()->UpdateCombinationEffects(starters);
    }

    std::string Kind;
    engine::Ptr<game::FootballerModelParentController> Figures;
    int requestedCount = 0, loadedCount = 0;

    BOOST_DESCRIBE_CLASS(FigureGallery, (engine::Component), (), (), (Kind, Figures))
};

}  // namespace

REGISTER_COMPONENT(FigureGallery)
