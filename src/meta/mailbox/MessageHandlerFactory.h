#pragma once
#include <memory>
#include <string_view>

namespace engine {
class Container;
}

namespace zarn {

class MessageHandler;

// Makes the handler for the messages with an id.
class MessageHandlerFactory {
public:
    virtual ~MessageHandlerFactory() = default;
    // Throws for an id that nobody handles.
    virtual std::unique_ptr<MessageHandler> Create(std::string_view id) = 0;
};

class MessageHandlerFactoryImplementation : public MessageHandlerFactory {
public:
    explicit MessageHandlerFactoryImplementation(engine::Container& services)
        : m_services(services)
    {
    }

    std::unique_ptr<MessageHandler> Create(std::string_view id) override;

private:
    engine::Container& m_services;
};

}
