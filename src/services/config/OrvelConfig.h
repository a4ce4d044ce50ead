#pragma once
#include <memory>
#include <string_view>
#include <utility>

namespace zarn {

// A section of the configuration, which a new one may replace while the game runs.
class OrvelConfig {
public:
    virtual ~OrvelConfig() = default;
    virtual std::string_view GetRuleName() const = 0;
    virtual std::string_view GetConfigName() const = 0;
};

// Whoever still reads the data of a section that was replaced keeps it alive.
template <class TData> class ConfigSection : public OrvelConfig {
public:
    ConfigSection() = default;
    explicit ConfigSection(std::shared_ptr<const TData> data)
        : m_data(std::move(data))
    {
    }

    bool HasConfigData() const { return m_data != nullptr; }
    const TData& GetData() const { return *m_data; }
    const std::shared_ptr<const TData>& GetConfigData() const { return m_data; }
    void SetConfigData(std::shared_ptr<const TData> data) { m_data = std::move(data); }

private:
    std::shared_ptr<const TData> m_data = std::make_shared<const TData>();
};

}
