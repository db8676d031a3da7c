#pragma once

#include "engine/object/Event.h"

// An operation that takes several frames, such as loading a scene.
class AsyncOperation : public Object
{
public:
    float Progress() const { return _progress; } // 0..1
    bool IsDone() const { return _isDone; }
    Event<AsyncOperation&> OnCompleted;

    void SetProgress(float progress) { _progress = progress; }
    void Complete()
    {
        _progress = 1;
        _isDone = true;
        OnCompleted.RaiseGuarded("A listener to the end of an operation failed: ", *this);
    }

private:
    float _progress = 0;
    bool _isDone = false;
};
