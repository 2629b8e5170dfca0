#pragma once

#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Skins/FarmHeaderBase.h"
#include "EngineExtensions/Skins/GroupSprite9x.h"

class Window;

// The pieces of a frame, for windows that build their own. The group is "Interface".

struct Skin {
    // A window's body, and the lighter field that holds its content.
    static constexpr const char* Base = "wndw_base";
    static constexpr const char* Frame = "wndw_frame";
    static constexpr int kBaseZOrder = -11;
    static constexpr int kFrameZOrder = -10;
};

GroupSprite9x* addSkin(Borrowed<engine::Node> parent, const std::string& skin, float width, float height,
                       const Placement& place);
// Silent; it calls the window's clcClose until it is given another selector.
ScaleButton* addCloseButton(Window* window, Borrowed<Batch> batch, const Placement& place);
float closeButtonWidth(Borrowed<Batch> batch);
// The space between the pieces: a twelfth of the close button.
int marginOfFrame(Borrowed<Batch> batch);
// The plank stays in its group, whatever the z order.
void placePlank(FarmHeaderBase& plank, const Placement& place);

// The usual arrangement of them around the window's centre: plank and close button side by side decide on
// the width, and the window on the height.
//   WindowFrame frame(this, batch, byDevice(1640));
//   frame.addOutline(phrase("attention"), frame.width * 44 / 120);
//   frame.addInnerFrame();
class WindowFrame {
public:
    WindowFrame(Window* window, Borrowed<Batch> batch, int plankLength);

    // The body, the plank with the title, and the close button.
    void addOutline(const std::string& title, float windowHeight);
    // Fills what the outline leaves free.
    GroupSprite9x* addInnerFrame();

    const std::shared_ptr<FarmHeaderBase> plank;
    const float plankHeight;
    const int margin;
    const float width;
    // From addOutline on. The nodes belong to the window.
    float height = 0;
    GroupSprite9x* baseSkin = nullptr;
    HtmlLabel* titleLabel = nullptr;
    ScaleButton* closeButton = nullptr;

private:
    Window* const window_;
    Batch* const batch_;
};
