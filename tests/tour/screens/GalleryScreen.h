#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

// A screen of the tests' own that shows the pieces from which all screens are put together.
class GalleryScreen : public engine::Component {
public:
    void OnLanguage(int row);  // of the language table
    void OnSmall();
    void OnSelection();
    void OnMedium();
    void OnLarge();  // with a second one over it when its button is pressed
    void OnSystem();
    void OnList(int count);

    void OnCreated() override;
    void OnFirstFrame() override;

private:
    std::vector<std::string> Held;  // buttons on which a finger lies

    BOOST_DESCRIBE_CLASS(GalleryScreen, (engine::Component),
                         (OnLanguage, OnSmall, OnSelection, OnMedium, OnLarge, OnSystem, OnList), (), (Held))
};
