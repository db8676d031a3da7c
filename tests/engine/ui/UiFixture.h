/*
 * Lets a UI test build a small canvas and drive it with pointer input. Make and MakeControl place
 * rectangles on the canvas or below a given parent. MoveTo, Press and Release push one window
 * event and then run a frame, so a test can check the effect as soon as they return; Mouse alone
 * only queues the event.
 */
#pragma once

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"

#include <gmock/gmock.h>

// A screen of 1000 x 500 pixels with an empty canvas, and a hand that moves the pointer over it.
class UiFixture : public testing::Test
{
protected:
    UiFixture()
    {
        Screen::Current().SetSize({1000, 500});
        canvas = GameObject::Make("Canvas").AddComponent<Canvas>();
    }

    // Places are measured from the parent's lower left corner.
    template <class T>
    T& Make(const char* name, const Rect& area, Ref<Component> parent = {})
    {
        GameObject& object = GameObject::Make(name, parent ? parent->GetTransform() : canvas->GetTransform());
        RectTransform& rect = object.AddComponent<RectTransform>();
        // With both anchors in the parent's corner, the offsets below are the rectangle's corners
        // themselves and don't stretch with the parent.
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetOffsets(area.Min(), area.Max());
        if constexpr (std::is_same_v<T, RectTransform>)
            return rect;
        else
            return object.AddComponent<T>();
    }
    template <class T>
    T& MakeControl(const char* name, const Rect& area, Ref<Component> parent = {})
    {
        return Make<Image>(name, area, parent).GetGameObject().template AddComponent<T>();
    }

    void Mouse(WindowEvent::Kind kind, Vector2 position, MouseButton button = MouseButton::Left)
    {
        WindowEvent event;
        event.kind = kind;
        event.button = button;
        // Window events count y from the top edge: at a height of 500, a test's y of 100 is pushed
        // as 400.
        event.position = {position.x, Screen::Current().Size().y - position.y};
        Input::Current().Push(event);
    }
    void MoveTo(Vector2 position)
    {
        Mouse(WindowEvent::Kind::MouseMove, position);
        application.RunFrame();
    }
    void Press(Vector2 position)
    {
        Mouse(WindowEvent::Kind::MouseDown, position);
        application.RunFrame();
    }
    void Release(Vector2 position)
    {
        Mouse(WindowEvent::Kind::MouseUp, position);
        application.RunFrame();
    }
    void Click(Vector2 position)
    {
        // Two frames pass, so the press has been handled before the release arrives.
        Press(position);
        Release(position);
    }

    Application application{{.isStepped = true}};
    Ref<Canvas> canvas;
};
