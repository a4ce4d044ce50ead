/*
 * Sets up a scene tree with one canvas and lets derived tests touch it. A test adds elements below
 * the canvas, then sends gestures in canvas units, which Send turns into window pixels. Down, Move
 * and Up each step one frame after their event, so a check may follow directly; Send alone steps
 * nothing, so several events can fall into one frame.
 */
#pragma once
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include <gtest/gtest.h>

namespace engine {

// An empty canvas in a window of 1080 x 1920 pixels, and a hand that touches it.
class InterfaceTest : public testing::Test {
protected:
    InterfaceTest()
    {
        m_services.Offer(m_view);
        m_tree.GetRoot().SetContainer(m_services);
        m_canvas = &m_tree.GetRoot().AddChild("Canvas").Add<Canvas>();
        Step();
    }

    void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
            m_runtime.Step(1 / 60.0);
    }

    static Element& AddElement(SceneObject& parent, std::string name, Vec2 size = {100, 100}, Vec2 position = {})
    {
        SceneObject& object = parent.AddChild(std::move(name));
        object.SetPosition(position);
        Element& element = object.Add<Element>();
        element.SetSize(size);
        return element;
    }

    SceneObject& GetCanvas() { return m_canvas->GetObject(); }

    // Places are canvas units from the middle of the window.
    void Send(InputEvent::Kind kind, Vec2 place, int pointer = 0)
    {
        // Half the window moves the origin from the middle to a corner: the place (100, -50) is
        // sent as (640, 910).
        m_input.Push({.kind = kind, .pointer = pointer, .screen = place + m_view.GetPixelSize() / 2});
    }
    void Down(Vec2 place) { Send(InputEvent::Kind::Down, place), Step(); }
    void Move(Vec2 place) { Send(InputEvent::Kind::Move, place), Step(); }
    void Up(Vec2 place) { Send(InputEvent::Kind::Up, place), Step(); }
    void Tap(Vec2 place) { Down(place), Up(place); }

    Runtime m_runtime;
    View m_view;
    Container m_services;
    // The order matters: the tree is built from the runtime, and the input below from the tree and
    // the view.
    SceneTree m_tree{m_runtime};
    Input m_input{m_tree, m_view};
    Canvas* m_canvas = nullptr;
};

}
