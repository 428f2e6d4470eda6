using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class EngineObjectExtensions
{
    /// <param name="template">See <see cref="EngineExtensions"/>.</param>
    /// <param name="parent">What the new object is put below.</param>
    /// <param name="worldPositionStays">Whether the place that the template gives is meant in the world or below the parent.</param>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent, bool worldPositionStays) where T : EngineObject =>
        worldPositionStays ? template.Install(parent) : Templates.Build(() => template(parent));

    /// <summary>A new one at its parent's place, not turned.</summary>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent, ScaleAction scaleAction) where T : EngineObject => Templates.Build(() =>
    {
        var made = template(parent);
        EngineExtensions.TransformOf(made).Init(scaleAction);
        return made;
    });

    public static void Init(this Transform transform, ScaleAction scaleAction)
    {
        transform.LocalRotation = Quaternion.Identity;
        if (scaleAction == ScaleAction.ResetToOne) transform.LocalScale = Vector3.One;
        if (scaleAction == ScaleAction.KeepAsLocal) transform.LocalScale = transform.WorldScale;
        if (transform is RectTransform rect) rect.AnchoredPosition = Vector2.Zero;
        else transform.LocalPosition = Vector3.Zero;
    }
}
