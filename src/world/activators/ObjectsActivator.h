#pragma once

#include "world/activators/Activatable.h"
#include "world/progress/ProgressData.h"

class Animator;

namespace Game
{
// Sets off all its activatables, in order, each time it is activated. If it saves its progress, it sets them off again
// whenever its scene is loaded.
class ObjectsActivator : public Component, public IProgressable
{
public:
    class Data : public ProgressData
    {
    public:
        SaveTime TimeSave() const override { return SaveTime::Instantly; }
    };

    void Activate(bool reactivate);

    bool ShouldSaveProgress() const { return _shouldSaveProgress; }
    const std::vector<Ref<Activatable>>& Activatables() const { return _activatables; }
    const std::vector<Ref<Activatable>>& ReActivatables() const { return _reActivatables; }
    const Ref<class Animator>& Animator() const { return _animator; }
    const std::vector<Ref<GameObject>>& ObjestsToDisable() const { return _objestsToDisable; }

    enum ProgressStatus ProgressStatus() const override { return _data->ProgressStatus; }
    void SetProgressStatus(enum ProgressStatus status) override { _data->SetProgressStatus(status); }
    void ClearProgress() override {}
    void OnEnable() override;
    void OnDisable() override;
    void Start() override { StartRoutine(Replay()); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Routine Replay();

    std::shared_ptr<Data> _data = Share<Data>();
    bool _shouldSaveProgress = true;
    std::vector<Ref<Activatable>> _activatables;
    bool useReactivate = false; // after a load _reActivatables are set off instead
    std::vector<Ref<Activatable>> _reActivatables;
    Ref<class Animator> _animator; // may be none
    std::string _triggerName = "Activate";
    std::vector<Ref<GameObject>> _objestsToDisable;
};
} // namespace Game
