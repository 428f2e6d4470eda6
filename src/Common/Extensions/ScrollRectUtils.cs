using System.Collections;
using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class ScrollRectUtils
{
    /// <summary>
    /// Scrolls to a normalised position, from (0, 0) at the bottom left to (1, 1) at the top right. Waits until any new content has been
    /// laid out.
    /// </summary>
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
