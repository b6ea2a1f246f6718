/*
 * Tests the effects that connect footballers who share a combination skill. The fixture defines
 * five skills and small prefabs, then instantiates the controller; each test places footballers,
 * passes the whole list to the controller and looks up the resulting objects by name in the world.
 * The list is kept between updates, so a test can add a person and update again to see how
 * existing bonds change.
 */
#include "engine/core/World.h"
#include "engine/draw/ParticleEffect.h"
#include "game/models/FootballerCombinationController.h"
#include "tests/game/core/GameFixture.h"
#include "tests/game/masterdata/TestTables.h"

using namespace game;
using engine::SceneObject;

namespace {

class FootballerCombinationTest : public GameFixture {
protected:
    FootballerCombinationTest() {
        // Skills 1, 2 and 5 connect two, three and four persons. Skill 3 names a single person and
        // skill 4 needs person 9, whom no test adds, so neither may produce a bond.
        SetTable("m_skill_special", R"([
            { "Id": 1, "PersonId1": 1, "PersonId2": 2 },
            { "Id": 2, "PersonId1": 1, "PersonId2": 2, "PersonId3": 3 },
            { "Id": 3, "PersonId1": 1 },
            { "Id": 4, "PersonId1": 1, "PersonId2": 9 },
            { "Id": 5, "PersonId1": 1, "PersonId2": 2, "PersonId3": 3, "PersonId4": 4 }])");
        // This list is static and outlives a fixture, so it is emptied here and in the destructor;
        // otherwise skills from another test's table could remain in it.
        MasterSkillSpecialDatabase::AllCombinationSkillList.clear();

        files["Pitch"] = R"({ "name": "Pitch", "FootballerCombinationController":
            { "AuraEffect": { "prefab": "Aura" }, "LineEffect": { "prefab": "Line" } } })";
        files["Aura"] = R"({ "name": "Aura", "ParticleEffect": {} })";
        files["Line"] = R"({ "name": "Line", "children": [{ "name": "Unit", "ParticleEffect": {} }] })";
        bonds = engine::Instantiate<FootballerCombinationController>("Pitch");
    }
    ~FootballerCombinationTest() { MasterSkillSpecialDatabase::AllCombinationSkillList.clear(); }

    void AddFootballer(int person, float x, float y) {
        auto footballer = SceneObject::New(std::to_string(person));
        footballer->transform.SetPosition({x, y, 0});
        // The half turn and the scale make local coordinates differ from world coordinates, so an
        // effect placed without regard to them would miss its footballers.
        footballer->transform.SetLocalEulerAngles({0, 180, 0});
        footballer->transform.SetLocalScale(0.5f);
        footballers.push_back({person, footballer});
    }
    static engine::Ptr<SceneObject> FindBond(int skill) {
        return engine::World::Find("CombinationEffect_SkillID_" + std::to_string(skill));
    }
    // Joins the names of the bond's children in their order, each followed by a space. A missing
    // bond gives an empty string, which lets the tests check for absence in the same way.
    static std::string EffectNames(int skill) {
        std::string names;
        if (auto parent = FindBond(skill))
            for (const auto& child : parent->Children()) names += child->name + " ";
        return names;
    }

    engine::Ptr<FootballerCombinationController> bonds;
    FootballerCombinationController::Footballers footballers;
};

TEST_F(FootballerCombinationTest, ConnectsFootballersWithABond) {
    AddFootballer(3, 4, 0);
    AddFootballer(1, 0, 0);
    // Person 7 belongs to no skill and must not disturb the bonds of the others.
    AddFootballer(7, 1, 1);
    AddFootballer(2, 0, 3);

    bonds->UpdateCombinationEffects(footballers);
    // Two persons share one line, while three form a closed ring, in which Line3 leads back to the
    // first.
    EXPECT_EQ(EffectNames(1), "Aura_1 Line1 Aura_2 ");
    EXPECT_EQ(EffectNames(2), "Aura_1 Line1 Aura_2 Line2 Aura_3 Line3 ");
    EXPECT_EQ(EffectNames(3) + EffectNames(4) + EffectNames(5), "");

    // Line2 connects the second footballer to the third, who is 4 units to the left and 3 units up.
    const auto& unit = FindBond(2)->Find("Line2/Unit")->transform;
    // The local x axis of the unit runs along the line: 0 lies on one footballer and 1 on the
    // other, so the effect is stretched to their distance, here 5 units.
    EXPECT_LT(glm::distance(unit.ToWorld({0, 0, 0}), glm::vec3(4, 0, 0)), 1e-4f);
    EXPECT_LT(glm::distance(unit.ToWorld({1, 0, 0}), glm::vec3(0, 3, 0)), 1e-4f);

    // Person 4 completes skill 5, whose bond must appear with the next update.
    AddFootballer(4, 4, 3);
    Run(1);
    bonds->UpdateCombinationEffects(footballers);
    Run(1);
    EXPECT_EQ(EffectNames(5), "Aura_1 Line1 Aura_2 Line2 Aura_3 Line3 Aura_4 Line4 ");

    bonds->DeleteAllCombinationEffect();
    Run(1);
    EXPECT_EQ(EffectNames(1) + EffectNames(2) + EffectNames(5), "");
}

TEST_F(FootballerCombinationTest, BondsKeepTheirColourAndIgnoreDuplicatePersons) {
    const auto color = [](int skill) {
        return FindBond(skill)->Find("Aura_1")->Get<engine::ParticleEffect>()->Color;
    };

    AddFootballer(1, 0, 0);
    AddFootballer(2, 1, 0);
    AddFootballer(3, 2, 0);
    bonds->UpdateCombinationEffects(footballers);
    const auto first = color(1);

    // The second person 3 makes skill 2 ambiguous, so its bond goes, while the bond of persons 1
    // and 2 stays and keeps its colour.
    AddFootballer(3, 3, 0);
    Run(1);
    bonds->UpdateCombinationEffects(footballers);
    Run(1);
    EXPECT_EQ(color(1), first);
    EXPECT_EQ(EffectNames(2), "") << "person 3 is on the pitch twice";

    // The 2 can't mean skill 2, which has no bond at this point; the bond that disappears is that
    // of skill 1, which includes person 2.
    bonds->SetActiveEffectObjectBySelectFromCurrent(2, false);
    EXPECT_FALSE(FindBond(1)) << "must be hidden";
}

TEST_F(FootballerCombinationTest, SortsFootballersAlongTheirOutline) {
    AddFootballer(1, 2, 0);
    AddFootballer(2, 0, 5);
    AddFootballer(3, 0, 0);
    AddFootballer(4, 2, 5);

    const auto outlineOrder = [this] {
        std::vector<int> order;
        for (const auto& each : FootballerCombinationController::InOutlineOrder(footballers))
            order.push_back(each.PersonID);
        return order;
    };
    // The order runs counterclockwise around the rectangle: (0,0), (2,0), (2,5), (0,5).
    EXPECT_EQ(outlineOrder(), (std::vector{3, 1, 4, 2}));

    footballers.clear();
    // Footballers in a row enclose no area, yet the order must still be well defined.
    for (int person : {1, 2, 3}) AddFootballer(person, static_cast<float>(person), 1.58f);
    EXPECT_EQ(outlineOrder(), (std::vector{3, 2, 1})) << "all at the same height";
}

}  // namespace
