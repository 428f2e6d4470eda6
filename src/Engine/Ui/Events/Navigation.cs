using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Chooses the control to select next when the player uses keys or a gamepad.</summary>
internal static class Navigation
{
    /// <summary>
    /// Returns the element to select first: <see cref="EventSystem.FirstSelected"/> if it is available, otherwise the element nearest the
    /// top left.
    /// </summary>
    public static SceneObject? GetFirst(EventSystem events)
    {
        if (events.FirstSelected.Alive()?.Get<Selectable>() is { } wanted && wanted.CanBeSelected && IsReachable(events, wanted))
        {
            return wanted.Object;
        }

        return events.Stage.FindAll<Selectable>().Where(s => s.CanBeSelected)
            .OrderBy(s => -GetCentre(s.Rect).Y * 2 + GetCentre(s.Rect).X)
            .FirstOrDefault(s => IsReachable(events, s))?.Object;
    }

    /// <summary>
    /// Returns the control that is the page's default action, such as a "Continue" button. Null if there is none or the player can't
    /// currently use it.
    /// </summary>
    public static SceneObject? GetNextStep(EventSystem events) =>
        events.Stage.FindAll<Selectable>().FirstOrDefault(s => s.CanBeSelected && events.IsNextStep(s) && IsReachable(events, s))?.Object;

    /// <summary>
    /// Returns the nearest control in a direction, or null if there is none. Controls off to one side count as further away.
    /// </summary>
    public static Selectable? GetNext(Selectable from, Vector2 direction)
    {
        var events = EventSystem.Current;
        var start = GetEdgeCentre(from.Rect, direction);

        return from.Stage.FindAll<Selectable>().Where(s => s != from && s.CanBeSelected)
            .Select(s => (Element: s, Offset: GetCentre(s.Rect) - start))
            .Where(s => Vector2.Dot(s.Offset, direction) > 0.01f * s.Offset.Length())
            .OrderBy(s => s.Offset.LengthSquared() / Vector2.Dot(s.Offset, direction))
            .FirstOrDefault(s => IsReachable(events, s.Element)).Element;
    }

    /// <summary>Whether a control is visible or can be scrolled into view. False if something covers it, such as a popup.</summary>
    public static bool IsReachable(EventSystem events, Selectable element)
    {
        if (IsCentreVisible(events, element.Rect)) return true;
        return element.Object.GetInParents<ScrollView>() is { } list && list.Object != element.Object && IsCentreVisible(events, list.Viewport);
    }

    /// <summary>Whether the centre of a rectangle is on screen and not covered by another element.</summary>
    private static bool IsCentreVisible(EventSystem events, RectTransform rect)
    {
        var centre = Canvas.CenterOf(rect);
        bool isOnScreen = centre == Vector2.Clamp(centre, Vector2.Zero, events.Stage.Screen.Size);
        return isOnScreen && events.FindFirst(centre) is { } hit && hit.Object.Transform.IsWithin(rect);
    }

    private static Vector2 GetCentre(RectTransform rect)
    {
        var centre = rect.ToWorld(new(rect.Rect.Center, 0));
        return new(centre.X, centre.Y);
    }

    /// <summary>Returns the centre of the rectangle's edge that faces the given direction, in world space.</summary>
    private static Vector2 GetEdgeCentre(RectTransform rect, Vector2 direction)
    {
        var edge = rect.ToWorld(new(rect.Rect.Center + direction * rect.Size / 2, 0));
        return new(edge.X, edge.Y);
    }
}
