using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class EngineObjectExtensions
{
    /// <summary>Creates an object from a template and attaches it to a parent.</summary>
    /// <param name="template">Function that creates the object under a given parent.</param>
    /// <param name="parent">Parent of the new object.</param>
    /// <param name="worldPositionStays">
    /// Pass true if the template sets a world position, or false if its position is relative to the parent. Makes no difference on a
    /// canvas.
    /// </param>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent, bool worldPositionStays) where T : EngineObject =>
        worldPositionStays ? template.Install(parent) : Templates.Build(() => template(parent));

    /// <summary>Creates an object from a template, at the position and rotation of its parent.</summary>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent, ScaleAction scaleAction) where T : EngineObject => Templates.Build(() =>
    {
        var instance = template(parent);
        EngineExtensions.TransformOf(instance).Init(scaleAction);
        return instance;
    });

    /// <summary>Resets an object to the position and rotation of its parent, and adjusts its scale.</summary>
    public static void Init(this Transform transform, ScaleAction scaleAction)
    {
        transform.LocalRotation = Quaternion.Identity;
        if (scaleAction == ScaleAction.ResetToOne) transform.LocalScale = Vector3.One;
        if (scaleAction == ScaleAction.KeepAsLocal) transform.LocalScale = transform.WorldScale;
        if (transform is RectTransform rect) rect.AnchoredPosition = Vector2.Zero;
        else transform.LocalPosition = Vector3.Zero;
    }
}
