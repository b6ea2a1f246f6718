#pragma once
#include <string>

#include "engine/core/Component.h"

// A test screen that displays the cards of footballers and items in all their states.
class CardsScreen : public engine::Component {
public:
    void OnLanguage(int languageID);

    void OnCreated() override;

private:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    void Fill();
    ObjectPtr AddCard(const std::string& prefab, const std::string& label, int column, int row);
    void AddFootballerCards();
    void AddItemCards();

    BOOST_DESCRIBE_CLASS(CardsScreen, (engine::Component), (OnLanguage), (), ())
};
