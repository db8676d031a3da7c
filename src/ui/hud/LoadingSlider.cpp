/*
 * Starts to load scene 0 and copies the progress of that operation to a slider at each update.
 */
#include "engine/scene/Scene.h"
#include "engine/ui/Slider.h"

// Loads the first scene, and shows the progress.
class LoadingSlider : public Component
{
public:
    void Start() override { _async = SceneManager::Current().Load(0); }
    void Update() override { _loadingSlider->SetValue(_async->Progress()); }
    void Describe(Fields& fields) override { fields("loadingSlider", _loadingSlider); }

private:
    Ref<Slider> _loadingSlider;
    // Empty until Start, which therefore has to run before Update reads it.
    std::shared_ptr<AsyncOperation> _async;
};
REGISTER_TYPE(LoadingSlider)
