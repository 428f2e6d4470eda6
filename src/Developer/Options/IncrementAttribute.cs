namespace Kelthorn.Developer;

/// <summary>By how much a press changes an option's number; 1 if nothing is said.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class IncrementAttribute(double step) : Attribute
{
    public double Step => step;
}
