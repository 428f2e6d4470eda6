using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Which element comes next when the player moves the selection with keys.</summary>
internal static class Navigation
{
    /// <summary>The one to begin with: the page's own choice, or what stands first on the screen.</summary>
    public static SceneObject? First(EventSystem events)
    {
        if (events.FirstSelected.Alive()?.Get<Selectable>() is { } wanted && wanted.CanBeSelected && IsReachable(events, wanted)) return wanted.Object;
        return events.Stage.FindAll<Selectable>().Where(s => s.CanBeSelected)
            .OrderBy(s => -Middle(s.Rect).Y * 2 + Middle(s.Rect).X)
            .FirstOrDefault(s => IsReachable(events, s))?.Object;
    }

    /// <summary>What a page wants the player to do next, if he can do it now.</summary>
    public static SceneObject? NextStep(EventSystem events) =>
        events.Stage.FindAll<Selectable>().FirstOrDefault(s => s.CanBeSelected && events.IsNextStep(s) && IsReachable(events, s))?.Object;

    /// <summary>The nearest element in a direction; a little aside counts as farther away.</summary>
    public static Selectable? Next(Selectable from, Vector2 direction)
    {
        var events = EventSystem.Current;
        var start = Edge(from.Rect, direction);
        return from.Stage.FindAll<Selectable>().Where(s => s != from && s.CanBeSelected)
            .Select(s => (Element: s, Way: Middle(s.Rect) - start))
            .Where(s => Vector2.Dot(s.Way, direction) > 0.01f * s.Way.Length())
            .OrderBy(s => s.Way.LengthSquared() / Vector2.Dot(s.Way, direction))
            .FirstOrDefault(s => IsReachable(events, s.Element)).Element;
    }

    /// <summary>Neither covered by something else, as all is behind a popup, nor out of sight but for scrolling.</summary>
    public static bool IsReachable(EventSystem events, Selectable element)
    {
        if (IsOnTop(events, element.Rect)) return true;
        return element.Object.GetInParents<ScrollView>() is { } list && list.Object != element.Object && IsOnTop(events, list.Viewport);
    }

    /// <summary>Beyond the edges of the picture nothing is covered, but nothing is seen either.</summary>
    private static bool IsOnTop(EventSystem events, RectTransform rect)
    {
        var (middle, screen) = (Canvas.MiddleOf(rect), events.Stage.Screen.Size);
        return middle == Vector2.Clamp(middle, Vector2.Zero, screen) && events.FindFirst(middle) is { } hit && hit.Object.Transform.IsBelow(rect);
    }

    private static Vector2 Middle(RectTransform rect)
    {
        var middle = rect.ToWorld(new(rect.Rect.Center, 0));
        return new(middle.X, middle.Y);
    }

    private static Vector2 Edge(RectTransform rect, Vector2 direction)
    {
        var edge = rect.ToWorld(new(rect.Rect.Center + direction * rect.Size / 2, 0));
        return new(edge.X, edge.Y);
    }
}
