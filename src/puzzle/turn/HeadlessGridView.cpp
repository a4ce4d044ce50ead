#include "puzzle/turn/HeadlessGridView.h"
#include "puzzle/turn/Playfield.h"
#include <algorithm>

namespace zarn {

RowRange HeadlessGridView::GetVisibleRows() const
{
    // As many as fit on a phone.
    constexpr int ROWS_ON_SCREEN = 13;
    const int last = m_playfield->GetGrid().GetHeight() - m_playfield->GetLinesCleared() - 1;
    return {std::max(last - ROWS_ON_SCREEN + 1, 0), last};
}

}
