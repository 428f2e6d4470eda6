namespace Kelthorn.Engine;

/// <summary>Update order of a component class, for both frames and fixed steps. Lower numbers come first, and the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StepOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
