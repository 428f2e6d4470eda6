namespace Kelthorn.Engine;

/// <summary>
/// Determines when components of a class receive their frame calls and fixed steps. Lower numbers come first, and the default is 0.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StepOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
