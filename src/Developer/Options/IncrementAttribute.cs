namespace Kelthorn.Developer;

/// <summary>Sets how much a numeric option changes per button press. Without this attribute, it changes by 1.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IncrementAttribute(double step) : Attribute
{
    public double Step => step;
}
