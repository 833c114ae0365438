// The caret of an input field and its selection, drawn over its label.
#pragma once

#include "engine/ui/text/label.h"

class CaretMark final : public Graphic
{
public:
    // Creates it as a child that covers the label.
    static CaretMark& Make(Label& label);

    void Show(std::size_t anchor, std::size_t caret, const Color& selectionTint);
    void Blink(float rate); // To be called every frame. Blinks per second; 0: none.
    void Build(GraphicMesh& mesh) override;

private:
    Ref<Label> m_Label;
    std::size_t m_Anchor = 0, m_Caret = 0;
    Color m_SelectionTint;
    double m_Shown = 0; // When the blink cycle started; moving the caret restarts it.
    bool m_Lit = true;
};
