#pragma once

#include "tests/support/GameTables.h"

#include <string>
#include <vector>

struct Product {
    int id;
    std::string name; // with its picture in "wheat.png"
    Record more = {}; // of its record
};

// Makes these the resources of the game data.
inline void setProducts(const std::vector<Product>& products) {
    Record resources;
    Record pictures;
    for (const auto& [id, name, more] : products) {
        const std::string key = std::to_string(id);
        Record record = more;
        record["id"] = id;
        record["icon"] = id;
        if (!record.find("storageType")) record["storageType"] = "barn";
        resources[key] = record;
        pictures[key] = Record{{"image", name + ".png"}};
    }
    setTable(&DataHolder::resources, resources);
    setTable(&DataHolder::clientResources, pictures);
}
