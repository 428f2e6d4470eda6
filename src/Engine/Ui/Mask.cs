namespace Kelthorn.Engine;

/// <summary>Cuts off everything below its object at the edges of its rectangle, for the eye and for the pointer.</summary>
public sealed class Mask : Component
{
    /// <summary>Radius of the corners.</summary>
    public float Round { get; set; }
}
