using System.Reflection;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class ComponentCopyHelper
{
    /// <summary>Creates an object from a template and gives it the local position, rotation and scale of an existing object.</summary>
    /// <param name="source">Component of the existing object.</param>
    /// <param name="template">Function that creates the new object under a given parent.</param>
    /// <param name="parent">Parent of the new object.</param>
    public static T InstantiateCopy<T>(this T source, Func<Transform?, T> template, Transform parent) where T : Component => Templates.Build(() =>
    {
        var copy = template(parent);
        copy.Transform.LocalPosition = source.Transform.LocalPosition;
        copy.Transform.LocalScale = source.Transform.LocalScale;
        copy.Transform.LocalRotation = source.Transform.LocalRotation;
        return copy;
    });

    /// <summary>
    /// Copies a component to another object, including its public fields and properties. If the target already has a component of the same
    /// type, its values are overwritten.
    /// </summary>
    public static Component CopyComponent(this SceneObject target, Component source)
    {
        var type = source.GetType();
        var copy = target.Components.FirstOrDefault(type.IsInstanceOfType) ?? target.Add((Component)Activator.CreateInstance(type)!);
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(copy, field.GetValue(source));
        foreach (var property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public))
        {
            if (property is { GetMethod.IsPublic: true, SetMethod.IsPublic: true } && property.GetIndexParameters().Length == 0)
                property.SetValue(copy, property.GetValue(source));
        }
        return copy;
    }
}
