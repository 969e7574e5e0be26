// Makes the document of the game's news, which the web server publishes, from the text that its authors
// write. It belongs at "Announcemen/<program version>/announcemen.json".
#pragma once

#include <string>

// Raises FormatException with the file and the line of what is wrong. A new announcement, which says neither
// guid= nor date=, gets both: they are written into the file, as players know by the one what they have read.
std::string AnnouncementDocument(const std::string& file = "content/server/announcements.txt");
