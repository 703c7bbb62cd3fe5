// Starts and ends stories, which are identified by their ID in the table PlotTrigger.
#pragma once

struct PlotHelper {
    static void StartPlot(int triggerId);
    static void PlotEnd(int triggerId);
};
