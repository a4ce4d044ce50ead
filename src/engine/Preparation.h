#pragma once
#include "engine/core/Name.h"
#include <vector>

namespace engine {

class Fonts;
class Pictures;
class Templates;

// Makes ready what any screen may need, little by little: the interface's pictures, for which the first scenes need not wait, the common
// letters, then the templates. Otherwise the frame in which a screen opens for the first time would have to do it all.
class Preparation {
public:
    Preparation(const Fonts& fonts, Templates& templates, Pictures& pictures);

    void Next();

private:
    void PrepareLetter(int number) const;
    void PrepareTemplate(const TemplateName& name) const;

    const Fonts& m_fonts;
    Templates& m_templates;
    Pictures& m_pictures;
    int m_letterCount = 0;
    std::vector<TemplateName> m_templateNames;
    std::vector<ImageName> m_pictureNames;
};

}
