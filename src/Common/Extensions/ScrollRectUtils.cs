using System.Collections;
using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class ScrollRectUtils
{
    /// <summary>Scrolls to a part of the way (0 to 1 on each axis) once the content that was just put in has its size.</summary>
    public static void ScrollToNormalized(this ScrollView view, float x, float y)
    {
        view.StartRoutine(Scroll());

        IEnumerator Scroll()
        {
            yield return Wait.EndOfFrame;
            LayoutGroup.RebuildNow(view.Content);
            yield return Wait.Frames(2);
            view.NormalizedPosition = new Vector2(x, y);
        }
    }
}
