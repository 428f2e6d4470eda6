using Kelthorn.Engine;

namespace Morvek.Common;

public static class NextFrameCaller
{
    /// <summary>One frame later, unless the component is gone by then.</summary>
    public static void CallNextFrame(this Component host, Action? action) => host.StartRoutine(Script.RunAfterFramesRoutine(1, () => action?.Invoke()));
}
