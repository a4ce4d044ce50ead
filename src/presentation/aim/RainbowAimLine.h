#pragma once
#include "presentation/aim/ObjectStreamAimLine.h"

namespace zarn {

// A stream of dots in all colors, for the bubble that matches every one of them.
class RainbowAimLine : public ObjectStreamAimLine {
public:
    // The dots keep their own colors.
    void SetColor(const engine::Color&) override { }

private:
    LineItem CreateNewElement(int elementIndex) override;

    std::vector<engine::Color> m_dotColors;
    BOOST_DESCRIBE_CLASS(RainbowAimLine, (ObjectStreamAimLine), (), (), (m_dotColors))
};

}
