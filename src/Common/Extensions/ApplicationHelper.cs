/*
 * Ends the program through the current stage's platform object.
 */
using Kelthorn.Engine;

namespace Morvek.Common;

public static class ApplicationHelper
{
    public static void Quit() => Stage.Current.Platform.Quit();
}
