using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Moves things from where they are to somewhere else within some seconds. All slow down at the end unless told otherwise. A length of 0 does it at
/// once and reports it within the call. Game time counts, or with <c>real: true</c> the time that really passes.
/// </summary>
public static class Tweens
{
    /// <summary>Any value.</summary>
    public static Tween Tween(this EngineObject owner, float from, float to, float seconds, Action<float> set, Func<float, float>? ease = null, Action? onEnd = null, bool real = false) =>
        Start(owner, null, seconds, t => set(from + (to - from) * t), ease, onEnd, real);

    public static Tween MoveTo(this RectTransform rect, Vector2 position, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        var from = rect.AnchoredPosition;
        return Start(rect.Object, (rect, "place"), seconds, t => rect.AnchoredPosition = from + (position - from) * t, ease, onEnd, real);
    }

    public static Tween MoveTo(this Transform transform, Vector3 worldPosition, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        var from = transform.Position;
        return Start(transform.Object, (transform, "place"), seconds, t => transform.Position = from + (worldPosition - from) * t, ease, onEnd, real);
    }

    public static Tween ScaleTo(this Transform transform, Vector3 scale, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        var from = transform.LocalScale;
        return Start(transform.Object, (transform, "scale"), seconds, t => transform.LocalScale = from + (scale - from) * t, ease, onEnd, real);
    }

    /// <summary>Turns about the z axis to an angle in degrees; 370 goes once round.</summary>
    public static Tween TurnTo(this Transform transform, float degrees, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        float from = transform.LocalAngle;
        return Start(transform.Object, (transform, "angle"), seconds, t => transform.LocalAngle = from + (degrees - from) * t, ease, onEnd, real);
    }

    public static Tween FadeTo(this Graphic graphic, float alpha, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        float from = graphic.Alpha;
        return Start(graphic, (graphic, "alpha"), seconds, t => graphic.Alpha = from + (alpha - from) * t, ease, onEnd, real);
    }

    public static Tween FadeTo(this CanvasGroup group, float alpha, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool real = false)
    {
        float from = group.Alpha;
        return Start(group, (group, "alpha"), seconds, t => group.Alpha = from + (alpha - from) * t, ease, onEnd, real);
    }

    private static Tween Start(EngineObject owner, object? key, float seconds, Action<float> apply, Func<float, float>? ease, Action? onEnd, bool real)
    {
        var tween = Stage.Current.Tweens.Start(new Tween(owner, key, seconds, apply, ease, onEnd, real));
        if (seconds <= 0) tween.Finish();
        return tween;
    }
}
