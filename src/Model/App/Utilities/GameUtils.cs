using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>What a hit means to the game, and the days on which things start anew.</summary>
public static class GameUtils
{
    /// <summary>Whether it is a part of a body that can be wounded.</summary>
    public static bool IsHitBox(this Hit hit) => hit.Collider is not null && (hit.IsLayer(GameLayers.HitBox) || hit.IsLayer(GameLayers.ExplHitBox));

    /// <summary>The layer of what was hit.</summary>
    public static int GetLayer(this Hit hit) => hit.Collider!.Object.Layer;

    public static bool IsLayer(this Hit hit, int layer) => hit.GetLayer() == layer;

    /// <summary>Sticks something to what was hit; to a body it is stuck below the hit box's parent, which moves with it.</summary>
    public static void AttachToHit(this Hit hit, Transform it)
    {
        var target = hit.Collider!.Transform;
        bool isHitBox = hit.IsHitBox();
        if (isHitBox) target = target.Parent ?? target;
        SetLayerRecursively(it.Object, target.Object.Layer);
        if (!isHitBox) GoBehind(target, it);
        target.Attach(it);
    }

    /// <summary>Just behind what it sticks in, which hides the part that is inside.</summary>
    private static void GoBehind(Transform target, Transform it)
    {
        it.Position = it.Position with { Z = target.Position.Z + 0.01f };
        if (target.Object.GetInParents<Drawable>() is { } seen && it.Object.Get<Drawable>() is { } own) own.SortingOrder = seen.SortingOrder;
    }

    public static ArrowTypeLevel[] GetArrowTypeLevels(IReadOnlyDictionary<ArrowheadType, ArrowTypeLevel> stacks) => [.. stacks.Values];

    /// <summary>Gives an object and all below it this layer.</summary>
    public static void SetLayerRecursively(SceneObject? it, int layer) => it.Alive()?.SetLayerOfAll(layer);

    /// <summary>From the lower left corner of a rectangle on the canvas, and so many times its size.</summary>
    public static Area GetScaledWorldRect(RectTransform rect, float x, float y)
    {
        Span<System.Numerics.Vector3> corners = stackalloc System.Numerics.Vector3[4];
        rect.WorldCorners(corners);
        return new(corners[0].X, corners[0].Y, x * rect.Width, y * rect.Height);
    }

    /// <summary>1 to 7 days later, at the same time of day.</summary>
    public static DateTime GetNextWeekday(DateTime date, DayOfWeek weekday) => date.AddDays((weekday - date.DayOfWeek + 6) % 7 + 1);

    /// <summary>The midnight that begins the nearest of these weekdays after today.</summary>
    public static DateTime NextResetTime(DateTime now, IReadOnlyList<DayOfWeek> weekdays) => weekdays.Min(weekday => GetNextWeekday(now, weekday)).Date;

    /// <summary>Some days have 23 hours, some 25.</summary>
    public static TimeSpan GetTimeToNextReset(DateTime now, IReadOnlyList<DayOfWeek> weekdays) =>
        TimeSpan.FromMilliseconds(Math.Round((NextResetTime(now, weekdays).ToUniversalTime() - now.ToUniversalTime()).TotalMilliseconds));

    /// <summary>How many dates after the start's and up to the end's fall on this weekday.</summary>
    public static int CountWeekdaysBetween(DateTime start, DateTime end, DayOfWeek weekday)
    {
        var first = GetNextWeekday(start.Date, weekday);
        return first > end.Date ? 0 : (end.Date - first).Days / 7 + 1;
    }
}
