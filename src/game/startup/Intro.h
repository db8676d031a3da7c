#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvents.h"
#include "persistence/StorageFiles.h"

class Image;
class Label;

// The first scene and the intro. The game's models aren't there yet, so the record is read and written directly.
namespace Game
{
namespace Models
{
class LoadingModel;
}

// Whether the player has seen the intro. Both scenes hold one, with the same record.
class IntroLoadingModel : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        bool introPlayed = false;
        void Describe(Fields& fields) override;
    };

    // A record that can't be read counts as not played.
    void InitData();
    bool IntroPlayed() const { return _data->introPlayed; }
    void MarkAsPlayed();

    void Describe(Fields& fields) override { fields("_data", _data); }
    static void Methods(MethodList& list);

private:
    Core::Storage::StorageMobile _storage;
    std::shared_ptr<Data> _data = Share<Data>();
};

// Begins the game: with the intro, or without it if it was played.
class IntroLoadingController : public Component
{
public:
    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    Ref<IntroLoadingModel> _introModel;
    int _introSceneIndex = 1;
    int _loadingSceneIndex = 2;
};

// Tells how to skip the intro, and shows how long the player has held for it.
class SkipView : public Component, public IPointerDownHandler, public IPointerUpHandler
{
public:
    Event<> _OnPointerDown;
    Event<> _OnPointerUp;

    void SetHint(std::string_view text, std::string_view key);
    void SetFill(float share);
    void SetTitleVisible(bool isVisible);

    void OnPointerDown(PointerData&) override { _OnPointerDown(); }
    void OnPointerUp(PointerData&) override { _OnPointerUp(); }
    void Describe(Fields& fields) override;

private:
    Ref<Image> _image;
    Ref<GameObject> _skipTitle;
    Ref<Label> _hint;
    Ref<Label> _key; // that can be held
};

// Skips the intro once the player has held the screen or a key long enough.
class SkipViewController : public Component
{
public:
    void OnEnable() override;
    void Update() override;
    void Describe(Fields& fields) override;

private:
    void Press();
    void Release();
    void Reset();

    Ref<SkipView> _view;
    Ref<Models::LoadingModel> _loadingModel;
    float _waitTime = 2;
    SceneEvent _onSkip;
    float _timer = 0;
    bool _isPressed = false;
    bool _isKeyHeld = false;
    bool _isDone = false;
};
} // namespace Game
