#pragma once

#include "engine/scene/Component.h"
#include "ui/quality/QualityConfig.h"

namespace Game::Models
{
class QualityModel;
}

namespace Game
{
// Switches objects on and off by the level of graphics.
class EffectQuality : public Component
{
public:
    struct EffectSettings
    {
        enum QualityID qualityID = QualityID::None;
        std::vector<Ref<GameObject>> activate;
        std::vector<Ref<GameObject>> deactivate;

        void Apply() const; // first switches on, then off
        void Describe(Fields& fields);
    };

    void UpdateView();

    void Awake() override;
    void Start() override { UpdateView(); } // in the core scene, the level isn't known before
    void OnDestroy() override;
    void Describe(Fields& fields) override;

private:
    Ref<Models::QualityModel> _qualityModel;
    std::vector<EffectSettings> _settings;
    EffectSettings _defaultSettings; // for levels without an entry
};
} // namespace Game

namespace Game::Controllers
{
// The base of components that show or hide a scene's decoration by the level of graphics.
class ActivationObjectsController : public Component
{
public:
    void Awake() override;
    void OnEnable() override;
    void Start() override;

protected:
    virtual void InitActivationObjects(const Providers::QualityConfig& config) { ChangeActivationObjects(config); }
    virtual void ChangeActivationObjects(const Providers::QualityConfig& config) = 0;

private:
    void OnChangeQuality();
    Ref<Models::QualityModel> _qualityModel;
};
} // namespace Game::Controllers
