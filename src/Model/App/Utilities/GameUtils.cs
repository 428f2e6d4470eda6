using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Extension methods for collision hits, and date calculations for weekly resets.</summary>
public static class GameUtils
{
    /// <summary>Whether the hit object is part of an archer's body.</summary>
    public static bool IsHitBox(this Hit hit) => hit.Collider is not null && (hit.IsLayer(GameLayers.HitBox) || hit.IsLayer(GameLayers.ExplHitBox));

    /// <summary>Returns the collision layer of the object that was hit.</summary>
    public static int GetLayer(this Hit hit) => hit.Collider!.Object.Layer;

    public static bool IsLayer(this Hit hit, int layer) => hit.GetLayer() == layer;

    /// <summary>
    /// Attaches an object, such as an arrow, to the object that was hit. If an archer was hit, the attached object moves with the body
    /// part.
    /// </summary>
    /// <param name="hit">The hit.</param>
    /// <param name="attached">The object to attach.</param>
    public static void AttachToHit(this Hit hit, Transform attached)
    {
        var target = hit.Collider!.Transform;
        bool isHitBox = hit.IsHitBox();
        if (isHitBox) target = target.Parent ?? target;
        SetLayerRecursively(attached.Object, target.Object.Layer);
        if (!isHitBox) PlaceBehind(target, attached);
        target.Attach(attached);
    }

    /// <summary>Places an object just behind the target it is stuck in, so the target hides the embedded end.</summary>
    private static void PlaceBehind(Transform target, Transform attached)
    {
        attached.Position = attached.Position with { Z = target.Position.Z + 0.01f };
        if (target.Object.GetInParents<Drawable>() is { } targetDrawable && attached.Object.Get<Drawable>() is { } drawable)
            drawable.SortingOrder = targetDrawable.SortingOrder;
    }

    public static ArrowTypeLevel[] GetArrowTypeLevels(IReadOnlyDictionary<ArrowheadType, ArrowTypeLevel> stacks) => [.. stacks.Values];

    /// <summary>Sets the layer of an object and all its descendants. Does nothing if the object is null or destroyed.</summary>
    public static void SetLayerRecursively(SceneObject? root, int layer) => root.Alive()?.SetLayerRecursively(layer);

    /// <summary>
    /// Returns a rectangle that starts at the world position of a UI rectangle's bottom left corner. Its size is the UI rectangle's size,
    /// multiplied by the given factors.
    /// </summary>
    /// <param name="rect">The UI rectangle.</param>
    /// <param name="widthFactor">Factor for the width.</param>
    /// <param name="heightFactor">Factor for the height.</param>
    public static Area GetScaledWorldRect(RectTransform rect, float widthFactor, float heightFactor)
    {
        Span<System.Numerics.Vector3> corners = stackalloc System.Numerics.Vector3[4];
        rect.GetWorldCorners(corners);
        return new(corners[0].X, corners[0].Y, widthFactor * rect.Width, heightFactor * rect.Height);
    }

    /// <summary>Returns the next date that falls on the given day of the week, 1 to 7 days later and at the same time of day.</summary>
    public static DateTime GetNextWeekday(DateTime date, DayOfWeek weekday) => date.AddDays((weekday - date.DayOfWeek + 6) % 7 + 1);

    /// <summary>Returns midnight at the start of the next reset day after today.</summary>
    /// <param name="now">Current local time.</param>
    /// <param name="weekdays">Days of the week on which resets happen.</param>
    public static DateTime NextResetTime(DateTime now, IReadOnlyList<DayOfWeek> weekdays) => weekdays.Min(weekday => GetNextWeekday(now, weekday)).Date;

    /// <summary>Returns the time until the next reset day begins, taking daylight saving time into account.</summary>
    /// <param name="now">Current local time.</param>
    /// <param name="weekdays">Days of the week on which resets happen.</param>
    public static TimeSpan GetTimeToNextReset(DateTime now, IReadOnlyList<DayOfWeek> weekdays) =>
        TimeSpan.FromMilliseconds(Math.Round((NextResetTime(now, weekdays).ToUniversalTime() - now.ToUniversalTime()).TotalMilliseconds));

    /// <summary>Counts how often a day of the week occurs after the start date, up to and including the end date.</summary>
    public static int CountWeekdaysBetween(DateTime start, DateTime end, DayOfWeek weekday)
    {
        var first = GetNextWeekday(start.Date, weekday);
        return first > end.Date ? 0 : (end.Date - first).Days / 7 + 1;
    }
}
