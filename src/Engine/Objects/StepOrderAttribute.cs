namespace Kelthorn.Engine;

/// <summary>
/// Sets the update order of a component class, for both frames and fixed steps. Lower numbers run first. The default is 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StepOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
