namespace Kelthorn.Engine;

/// <summary>
/// Sets the order in which components of a class are updated, both every frame and in fixed steps. Lower numbers run first. The default is
/// 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StepOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
