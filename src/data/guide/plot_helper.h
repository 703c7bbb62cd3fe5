// How stories begin and end, by the row of PlotTrigger that starts them.
#pragma once

struct PlotHelper {
    static void StartPlot(int triggerId);
    static void PlotEnd(int triggerId);
};
