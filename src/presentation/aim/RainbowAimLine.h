#pragma once
#include "presentation/aim/ObjectStreamAimLine.h"

namespace zarn {

// A stream of dots in all colours, for the bubble that matches every one of them.
class RainbowAimLine : public ObjectStreamAimLine {
public:
    // The dots keep their own colours.
    void SetColour(const engine::Colour&) override { }

private:
    LineItem CreateNewElement(int elementIndex) override;

    std::vector<engine::Colour> m_dotColours;
    BOOST_DESCRIBE_CLASS(RainbowAimLine, (ObjectStreamAimLine), (), (), (m_dotColours))
};

}
