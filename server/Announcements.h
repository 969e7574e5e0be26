// Makes the document of the game's news, which the web server publishes, from the text that its authors
// write. It belongs at "Announcemen/<program version>/announcemen.json".
#pragma once

#include <string>

// Raises FormatException with the file and the line of what is wrong.
std::string AnnouncementDocument(const std::string& file = "content/server/announcements.txt");
