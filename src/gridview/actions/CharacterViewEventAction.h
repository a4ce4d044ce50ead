#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

enum class CharacterViewEvent;

// The characters react to something in the turn.
class CharacterViewEventAction : public GridObjectAction {
public:
    explicit CharacterViewEventAction(CharacterViewEvent viewEvent);

private:
    void OnStart() override;

    CharacterViewEvent m_viewEvent;
};

}
