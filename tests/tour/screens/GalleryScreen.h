#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

// A test screen that shows the buttons, tabs and dialogs which all screens of the game share.
class GalleryScreen : public engine::Component {
public:
    void OnLanguage(int row);  // row of the language table
    void OnSmall();
    void OnSelection();
    void OnMedium();
    void OnLarge();  // confirming it opens a second dialog on top
    void OnSystem();
    void OnList(int count);

    void OnCreated() override;
    void OnFirstFrame() override;

private:
    std::vector<std::string> Held;  // names of buttons that are shown pressed

    BOOST_DESCRIBE_CLASS(GalleryScreen, (engine::Component),
                         (OnLanguage, OnSmall, OnSelection, OnMedium, OnLarge, OnSystem, OnList), (), (Held))
};
