namespace Kelthorn.Developer;

/// <summary>Sets how much one press of a button changes a numeric option. Without this attribute, it changes by 1.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IncrementAttribute(double step) : Attribute
{
    public double Step => step;
}
