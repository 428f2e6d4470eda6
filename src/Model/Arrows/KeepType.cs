namespace Kelthorn.Arrows;

/// <summary>Whether a lasting effect can pass from one archer to another. Sent as a number: never change one.</summary>
public enum KeepType : byte
{
    Fixed = 0,

    /// <summary>Its archer's rival takes it over.</summary>
    Takable = 1,

    /// <summary>Its archer hands it on.</summary>
    Givable = 2,
}
