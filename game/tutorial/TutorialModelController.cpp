/*
 * Setup loads two hidden models for each kit, one after the other, and SelectUniformChange then
 * shows the pair at one index. Both vectors follow the order of the kits passed to Setup, so that
 * position is the index to select by. No model is visible until SelectUniformChange is called.
 */
#include "game/tutorial/TutorialModelController.h"

#include "engine/core/Register.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {

engine::Routine TutorialModelController::Setup(std::vector<UniformMaster> kits) {
    const Placement left{
        .position = {-0.27f, 0, -0.3f}, .rotation = {0, 168, 0}, .animation = "uniform_home_wait"};
    const Placement right{
        .position = {0.29f, 0, 0}, .rotation = {0, 190, 0}, .animation = "uniform_away_wait"};
    const int first = ConfigDatabase::GetConfigKeyInt("TUTORIAL_FOOTBALLER_01");
    const int second = ConfigDatabase::GetConfigKeyInt("TUTORIAL_FOOTBALLER_02");

    // The first footballer wears the home version of each kit, the second one the away version. The
    // appearances alternate between the two footballers.
    std::vector<FootballerAppearance> appearances;
    for (const UniformMaster& kit : kits) {
        appearances.push_back(FootballerAppearance::InFieldKit(first, kit, FootballerAppearance::Kit::Home));
        appearances.push_back(FootballerAppearance::InFieldKit(second, kit, FootballerAppearance::Kit::Away));
    }
    FootballerModelController->PreloadAssets(appearances);

    for (std::size_t i = 0; i < appearances.size(); ++i) {
        // For kits A and B the list is A home, A away, B home, B away, so the even positions 0 and
        // 2 belong to the first footballer.
        const bool isFirst = i % 2 == 0;
        const Model model = co_await FootballerModelController->Load(appearances[i], isFirst ? left : right);
        if (!model) co_return;  // the player has left the screen
        // All models of a footballer share one placement, so they would overlap if they stayed
        // active.
        model->Object()->SetActive(false);
        std::vector<Model>& models = isFirst ? Footballer1stControllers : Footballer2ndControllers;
        models.push_back(model);
    }
}

void TutorialModelController::SelectUniformChange(int index) {
    // An index without a model hides all footballers.
    for (const auto* models : {&Footballer1stControllers, &Footballer2ndControllers})
        for (int i = 0; i < static_cast<int>(models->size()); ++i)
            (*models)[i]->Object()->SetActive(i == index);
}

REGISTER_COMPONENT(TutorialModelController)

}  // namespace game
