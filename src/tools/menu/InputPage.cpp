/*
 * Shows the touch settings of the running level's GridInput and changes them at once. Labels,
 * sliders and marks are read from the input at each drawing, while changes go back through
 * callbacks that On ties to the level.
 */
#include "tools/menu/InputPage.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "services/levels/GameStateObject.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

namespace {

// The level may end before the finger has left the slider.
template <class Call> auto On(GridInput& input, Call call)
{
    // The level is checked when the control is used, not when it is drawn. The open parameter list
    // lets one wrapper serve sliders, which pass a number, and buttons, which pass nothing.
    return [level = Ref<GridInput>(&input), call = std::move(call)](auto... value) {
        if (level)
            call(*level, value...);
    };
}

}

void InputPage::Draw(DebugControls& controls)
{
    // The order matters: each question may be asked only after the one before it was answered with
    // yes. Outside a level the page stays blank.
    const Ref<LevelManager>& level = m_services->Get<GameStateObject>().levelManager;
    if (!level || !level->HasLogic() || !level->GetGridInput().IsInitialized())
        return;
    DrawBaseSettings(controls, level->GetGridInput());
    DrawDynamicSettings(controls, level->GetGridInput());
}

void InputPage::DrawBaseSettings(DebugControls& controls, GridInput& input)
{
    controls.Row().Label("Base sensitivity settings");
    controls.Row().Label(FormatText("Input time window {0:0.000}s", input.GetTimeWindow()));
    controls.Slider(input.GetTimeWindow(), 1, On(input, [](GridInput& level, float seconds) { level.SetTimeWindow(seconds); }));
    controls.Row().Label(FormatText("Input discard window {0:0.000}s", input.GetDiscardWindow()));
    controls.Slider(input.GetDiscardWindow(), 0.1F, On(input, [](GridInput& level, float seconds) { level.SetDiscardWindow(seconds); }));
    controls.Row().Label(FormatText("Averaging method '{0}'", GetEnumeratorName(input.GetAverage())));
    controls.Row();
    // The callback outlives this loop, so it takes its own copy of the enumerator.
    for (const auto& [average, name] : GetEnumerators<InputAverage>())
        controls.SimpleButton(std::string(name), On(input, [average = average](GridInput& level) { level.SetAverage(average); }))
            .Select(average == input.GetAverage());
}

void InputPage::DrawDynamicSettings(DebugControls& controls, GridInput& input)
{
    constexpr float SPACE = 20;
    // Good for this drawing only. The callbacks fetch the tuning again from the level instead of
    // keeping this reference, which could outlast its owner.
    const InputState::Tuning& tuning = input.GetInputState().GetTuning();
    controls.Row(SPACE).Label("Dynamic sensitivity settings");
    controls.Row().Label(FormatText("Velocity time window {0:0.000}s", tuning.velocityTimeWindow));
    controls.Slider(tuning.velocityTimeWindow, 1,
        On(input, [](GridInput& level, float seconds) { level.GetInputState().GetTuning().velocityTimeWindow = seconds; }));
    controls.Row().Label(FormatText("Max velocity {0:0.000}s", tuning.maxVelocity));
    controls.Slider(
        tuning.maxVelocity, 20, On(input, [](GridInput& level, float velocity) { level.GetInputState().GetTuning().maxVelocity = velocity; }));
    controls.Row();
    // A press copies the whole curve into the tuning. The mark compares only ids, so two curves
    // with the same id would both look selected.
    for (const SensitivityCurve& curve : input.GetSensitivityCurves())
        controls.SimpleButton(curve.id, On(input, [curve](GridInput& level) { level.GetInputState().GetTuning().sensitivityCurve = curve; }))
            .Select(curve.id == tuning.sensitivityCurve.id);
}

}
