#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

// A test screen for the buttons, tabs and dialogs that all screens of the game share.
class GalleryScreen : public engine::Component {
public:
    void OnLanguage(int languageID);
    void OnSmall();
    void OnSelection();
    void OnMedium();
    void OnLarge();  // opens a large dialog, whose OK button opens a second dialog on top
    void OnSystem();
    void OnList(int count);

    void OnCreated() override;
    void OnFirstFrame() override;

private:
    std::vector<std::string> PressedButtons;  // names of the buttons that are displayed in the pressed state

    BOOST_DESCRIBE_CLASS(GalleryScreen, (engine::Component),
                         (OnLanguage, OnSmall, OnSelection, OnMedium, OnLarge, OnSystem, OnList), (),
                         (PressedButtons))
};
