/*
 * Keeps one list of entries for each name and lets it change while post() is calling through it.
 * Forgetting an observer only clears the node in its entry; post() passes over such entries, and
 * sweep() drops them once no post of that name is under way. The free functions at the end hand
 * everything to one shared Observers.
 */
#include "engine/notify.h"

#include "engine/node.h"

#include <map>
#include <memory>
#include <vector>

namespace engine {

// Who hears what. During a post entries are only marked: the one that forgets may be the one that hears right now.
class Observers {
public:
    void observe(Node& node, std::string_view name, std::function<void()> heard) {
        if (node.removed()) return;
        List& list = lists_.try_emplace(std::string(name)).first->second;
        for (auto& entry : list.entries)
            if (entry->node == &node) return;
        list.entries.push_back(std::make_shared<Entry>(Entry{&node, std::move(heard)}));
        node.observes_ = true;
    }

    void forget(Node& node) {
        node.observes_ = false;
        for (auto& [name, list] : lists_) forget(node, list);
    }

    void forget(Node& node, std::string_view name) {
        if (auto list = lists_.find(name); list != lists_.end()) forget(node, list->second);
    }

    void post(std::string_view name) {
        auto found = lists_.find(name);
        if (found == lists_.end()) return;
        List& list = found->second;
        ++list.posts;
        // The count is taken first, so an observer added during delivery waits for the next post.
        // The copied pointer keeps the function alive if the vector grows or is swept meanwhile.
        for (std::size_t i = 0, count = list.entries.size(); i < count; ++i) {
            const std::shared_ptr<Entry> entry = list.entries[i];
            if (entry->node) entry->heard();
        }
        // A callback that posts the same name raises posts to 2; the inner post brings it back to
        // 1 and leaves the sweep to the outer one, whose index must stay valid.
        if (--list.posts == 0) sweep(list);
    }

private:
    struct Entry {
        Node* node;  // null: over
        std::function<void()> heard;
    };
    struct List {
        std::vector<std::shared_ptr<Entry>> entries;
        int posts = 0;
    };

    void forget(Node& node, List& list) {
        for (auto& entry : list.entries)
            if (entry->node == &node) entry->node = nullptr;
        if (list.posts == 0) sweep(list);
    }

    void sweep(List& list) {
        std::vector<std::shared_ptr<Entry>> over;  // dies last: what it captured may call back
        for (auto& entry : list.entries)
            if (!entry->node) over.push_back(std::move(entry));
        if (!over.empty()) std::erase(list.entries, nullptr);
    }

    std::map<std::string, List, std::less<>> lists_;
};

}  // namespace engine

namespace engine::notify {

namespace {
Observers& observers() {
    // Not deleted at exit, so static objects that die late can still call in.
    static auto& all = *new Observers;
    return all;
}
}  // namespace

void observe(Node& observer, std::string_view name, std::function<void()> heard) {
    observers().observe(observer, name, std::move(heard));
}

void forget(Node& observer) { observers().forget(observer); }

void forget(Node& observer, std::string_view name) { observers().forget(observer, name); }

void post(std::string_view name) { observers().post(name); }

}  // namespace engine::notify
