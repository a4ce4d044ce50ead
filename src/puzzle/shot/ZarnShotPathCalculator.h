#pragma once
#include "puzzle/playfield/DebugVisualization.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/shot/ZarnShotPathAssistant.h"
#include <memory>

namespace zarn {

class Playfield;
class ShotLogic;
struct EngineConfig;

// Every kind of bubble and booster flies in its own way. An aim that misses what the player touched is corrected, if any other reaches it.
class ZarnShotPathCalculator : public IShotPathCalculator {
public:
    // Both last as long as the level.
    ZarnShotPathCalculator(const EngineConfig& config, Playfield& playfield);
    ~ZarnShotPathCalculator() override;

    void SetShotSource(engine::Vec2 shotSource) override;
    void SetClipWindow(const engine::Rect& clipWindow) override;

    void CalculateShot(TileObjectType bubbleType, engine::Vec2 cursorPosition) override;
    const ShotPathResultCollection& GetOutput() const override { return m_output; }
    void Reset() override { m_output.Reset(); }
    void OnShotFired() override { m_shotPathAssistant.ClearCache(); }

    bool CheckMultiple() const override;
    bool UseExplosionPattern() const override;
    bool AllowTapShotFiring() const override;
    bool LastPathWasAssisted() const override;

    void SetAssistanceEnabled(bool isEnabled) override { m_isAssistanceEnabled = isEnabled; }
    DebugVisualization& GetDebugVisualization() override { return m_debugVisualization; }

    // Only the path of the present bubble straight into that direction; it takes the place of the last output.
    const ShotPath& DetermineShot(engine::Vec2 direction);

private:
    struct ShotKind;
    struct ShotLogics;

    void ChooseKind(TileObjectType bubbleType);
    void AddPath(TileObjectType bubbleType, LineStyle style, engine::Vec2 direction);

    const EngineConfig& m_config;
    Playfield& m_playfield;
    std::unique_ptr<ShotLogics> m_logics;
    const ShotKind* m_kind;
    TileObjectType m_bubbleType = TileObjectType::Empty;
    engine::Vec2 m_shotSource;
    ShotPathResultCollection m_output;
    ZarnShotPathAssistant m_shotPathAssistant;
    AssistanceResult m_latestAssistanceResult = AssistanceResult::NoNeedForAssistance;
    bool m_isAssistanceEnabled = true;
    DebugVisualization m_debugVisualization;
};

}
