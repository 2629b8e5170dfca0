#pragma once

#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/GameButtons/ButtonText.h"
#include "EngineExtensions/GameButtons/ButtonsController.h"
#include "EngineExtensions/HtmlLabel/HtmlLabel.h"
#include "EngineExtensions/Layout/Borrowed.h"
#include "EngineExtensions/Layout/Placement.h"

#include <string>

// Each add function makes a thing, places it and gives it to its parent. Labels, pictures and buttons are
// never null: one whose font or picture is missing shows nothing.

struct Font {
    static constexpr const char* Default = "font_default.fnt";
    static constexpr const char* Caption = "font_caption.fnt";
    static constexpr const char* Description = "font_description.fnt";
};

// For a node that gets its parent later.
template <class T>
T* placed(T* node, const Placement& place) {
    if (place.anchorPoint) node->setAnchorPoint(*place.anchorPoint);
    node->setPosition(place.position);
    node->setZOrder(place.zOrder);
    return node;
}

// For any node that is made already, also for a button that goes into a controller.
template <class T>
T* addTo(Borrowed<engine::Node> parent, T* node, const Placement& place) {
    parent->addChild(placed(node, place));
    return node;
}

// Null when the atlas is missing; the functions below take that as a group without pictures.
Batch* addBatch(Borrowed<engine::Node> parent, const std::string& group, int z = 0);

// With a width the text wraps, and stands in a box of that width.
HtmlLabel* makeLabel(const std::string& text, const std::string& font, float wrapWidth = 0);
HtmlLabel* addLabel(Borrowed<engine::Node> parent, const std::string& text, const std::string& font,
                    const Placement& place, float wrapWidth = 0);

engine::Sprite* makePicture(Borrowed<Batch> batch, const std::string& name);
// In the group, which draws it.
engine::Sprite* addPicture(Borrowed<Batch> batch, const std::string& name, const Placement& place);
// The group's picture as the child of another node.
engine::Sprite* addPicture(Borrowed<engine::Node> parent, Borrowed<Batch> batch, const std::string& name,
                           const Placement& place);

// In the buttonsController of a window, which is also the button's target.
template <class Owner, class Class>
ScaleButton* addButton(Owner* window, void (Class::*handler)(engine::Node*), Borrowed<Batch> batch,
                       const std::string& picture, const Placement& place) {
    return addTo(window->buttonsController, ScaleButton::create(makePicture(batch, picture), window, handler),
                 place);
}

template <class Owner, class Class>
ButtonText* addButton(Owner* window, void (Class::*handler)(engine::Node*), Borrowed<Batch> batch,
                      const std::string& picture, const std::string& caption, const Placement& place,
                      const std::string& font = Font::Default) {
    return addTo(window->buttonsController,
                 ButtonText::create(makePicture(batch, picture), window, handler, caption, font), place);
}

// Takes the click sound from a button.
template <class Button>
Button* silent(Button* button) {
    button->setClickSound(nullptr);
    return button;
}

// Scales a node down, never up, until it is no larger.
void shrinkToFit(Borrowed<engine::Node> node, float width, float height = INFINITY);
