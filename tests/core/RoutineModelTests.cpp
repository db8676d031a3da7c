/*
 * Checks that objects which aren't components can run routines and hear of frames and of the
 * application's end through the models of the core scene. Plain supplies the routines and
 * listeners and counts what reaches it, while the tests drive the frames.
 */
#include "core/CoreScene.h"

#include "core/update/CoroutineModel.h"
#include "core/update/UpdateModels.h"

using Game::Models::ApplicationCallbacksModel;
using Game::Models::CoroutineModel;
using Game::Models::GameUpdateModel;

namespace
{
struct Plain : Object
{
    Routine Count()
    {
        while (true)
        {
            ++steps;
            co_await NextFrame();
        }
    }
    Routine Nest(Ref<CoroutineModel> model)
    {
        inner = model->InitCoroutine(Count());
        co_return;
    }
    void OnQuit() { wasQuitting = model->IsApplicationQuitting(); }
    void OnUpdate() { ++updates; }
    // Uses an empty reference on purpose, to have a listener that throws.
    void Fail() { Ref<GameUpdateModel>()->Update(); }

    int steps = 0;
    int inner = 0;
    int updates = 0;
    bool wasQuitting = false;
    Ref<ApplicationCallbacksModel> model;
};
} // namespace

using RoutineModelTest = CoreScene;

TEST_F(RoutineModelTest, RoutinesOfPlainObjectsRunUnderTheirOwnIds)
{
    const Ref<CoroutineModel> model = Find<CoroutineModel>();
    Plain plain;
    const int outer = model->InitCoroutine(plain.Nest(model));
    // The outer routine gets its ID before its body runs, and the body runs within InitCoroutine,
    // so the inner one gets the next number.
    EXPECT_EQ(plain.inner, outer + 1);
    EXPECT_NE(model->GetCoroutine(outer), 0) << "known though it has ended";
    application.RunFrame();
    // The first step was made when the routine was started, the second in this frame.
    EXPECT_EQ(plain.steps, 2);
    model->BreakeCoroutine(plain.inner);
    model->BreakeCoroutine(plain.inner);
    application.RunFrame();
    EXPECT_EQ(plain.steps, 2);

    int runs = 0;
    model->DoActionAfterFrame([&] { ++runs; });
    EXPECT_EQ(runs, 0);
    application.RunFrame();
    EXPECT_EQ(runs, 1);
}

TEST_F(RoutineModelTest, PlainObjectsHearOfFramesAndOfTheEnd)
{
    Plain plain;
    plain.model = Find<ApplicationCallbacksModel>();
    plain.model->ApplicationQuit.Add(&plain, &Plain::OnQuit);
    // Added before OnUpdate, so that the count of updates proves that a failing listener doesn't
    // keep the later ones from being called.
    Find<GameUpdateModel>()->OnUpdate.Add(&plain, &Plain::Fail);
    Find<GameUpdateModel>()->OnUpdate.Add(&plain, &Plain::OnUpdate);
    LogCapture log;
    application.RunFrame();
    EXPECT_EQ(plain.updates, 1);
    EXPECT_TRUE(log.Contains(
        "A listener of the frame failed: " + Types::NameOf(plain) +
        ": empty reference to Game::Models::GameUpdateModel"));
    application.Shutdown();
    EXPECT_TRUE(plain.wasQuitting);
}
