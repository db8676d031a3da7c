#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/PointerEvents.h"
#include "persistence/StorageFiles.h"

class Image;
class Label;

// The first scene and the intro. They read and write their record directly, because the game's models don't exist yet.
namespace Game
{
namespace Models
{
class LoadingModel;
}

// Whether the player has seen the intro. Both scenes contain this component, with the same record.
class IntroLoadingModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool introPlayed = false;
        void Describe(Fields& fields) override;
    };

    // If the record can't be read, the intro counts as not played.
    void InitData();
    bool IntroPlayed() const { return _data->introPlayed; }
    void MarkAsPlayed();

    void Describe(Fields& fields) override { fields("_data", _data); }
    static void Methods(MethodList& list);

private:
    Core::Storage::StorageMobile _storage;
    std::shared_ptr<Data> _data = Share<Data>();
};

// Starts the game with the intro, or without it if the player has already seen it.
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

// Tells the player how to skip the intro, and shows how long they have held the key.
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
    Ref<Label> _key; // the name of the key to hold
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
