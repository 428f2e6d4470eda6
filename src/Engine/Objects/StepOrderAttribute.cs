namespace Kelthorn.Engine;

/// <summary>When components of this class get their frame calls and fixed steps: lower numbers first, 0 without the attribute.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StepOrderAttribute(int order) : Attribute
{
    public int Order => order;
}
