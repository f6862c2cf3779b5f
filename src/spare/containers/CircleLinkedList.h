#pragma once
#include <list>

namespace Game {

template <class T>
struct CircleLinkedNode {
    T Value;
    CircleLinkedNode* Next = nullptr;
    CircleLinkedNode* Previous = nullptr;
};

// A doubly linked ring that owns its nodes. A lone node has no links. A node that lands between the tail and the head
// becomes the tail.
template <class T>
class CircleLinkedList {
public:
    using Link = CircleLinkedNode<T>;

    CircleLinkedList() = default;
    CircleLinkedList(const CircleLinkedList&) = delete;
    CircleLinkedList& operator=(const CircleLinkedList&) = delete;

    Link* headNode() const { return head; }
    Link* tailNode() const { return tail; }
    int Count() const { return static_cast<int>(nodes.size()); }
    Link* operator[](int position) const {
        if (position < 0 || position >= Count()) return nullptr;
        Link* node = head;
        while (position-- > 0) node = node->Next;
        return node;
    }

    Link* Add(T value) {
        if (tail) return InsertNext(tail, std::move(value));
        return head = tail = &nodes.emplace_back(Link{std::move(value)});
    }
    Link* InsertNext(Link* node, T value) {
        Link* added = &nodes.emplace_back(Link{std::move(value), node->Next ? node->Next : node, node});
        added->Next->Previous = added;
        node->Next = added;
        if (node == tail) tail = added;
        return added;
    }
    Link* InsertPrevious(Link* node, T value) {
        return InsertNext(node->Previous ? node->Previous : node, std::move(value));
    }
    // Unlinks and frees the node. Null is ignored.
    void Remove(Link* node) {
        if (!node) return;
        if (node == head) head = node->Next;
        if (node == tail) tail = node->Previous;
        if (node->Next) {
            bool leavesOne = node->Next == node->Previous;
            node->Previous->Next = leavesOne ? nullptr : node->Next;
            node->Next->Previous = leavesOne ? nullptr : node->Previous;
        }
        nodes.remove_if([&](const Link& known) { return &known == node; });
    }

private:
    std::list<Link> nodes;
    Link *head = nullptr, *tail = nullptr;
};

}
