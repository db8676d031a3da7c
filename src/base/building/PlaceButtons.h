#pragma once

#include "ui/views/ViewBase.h"

class Image;
class Label;

// The buttons that put down and turn what the player builds. All look alike; what one does depends on its controller.
namespace Game::Views
{
// Names of icons.
class PlaceButtonData : public IDataViewController
{
public:
    PlaceButtonData(std::string defaultIcon, std::string activeIcon)
        : ActiveIcon(std::move(activeIcon)),
          DefaultIcon(std::move(defaultIcon))
    {
    }
    std::string ActiveIcon; // while it is pressed
    std::string DefaultIcon;
};
using RotateButtonData = PlaceButtonData;

// The base of both kinds of buttons.
class PressButtonView : public ViewBase
{
public:
    void SetIcon(std::string_view icon);
    Event<> OnPointerDown;
    Event<> OnPointerUp;

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Down() { OnPointerDown(); }
    void Up() { OnPointerUp(); }

    Ref<Image> _image;
};

class RotateButtonView : public PressButtonView
{
};

class PlaceButtonView : public PressButtonView
{
public:
    void PlayDefault();
    void PlayPulse(); // draws the eye to it
    // Tells below the middle of the screen, where the player looks, why nothing can be put there, and what helps. While
    // it can, the first is empty, and the second may tell what it is for.
    void SetRefusal(std::string_view why, std::string_view remedy);
    void Describe(Fields& fields) override;

private:
    Ref<Animator> _animator;
    Ref<GameObject> _refusal;
    Ref<Label> _refusalText, _remedyText;
};
} // namespace Game::Views
