namespace Kelthorn.Level;

/// <summary>A destructible obstacle. Its template defines whether it stops or breaks arrows.</summary>
public sealed class ConfigurableObstacle : DestroyableObstacle
{
    /// <summary>Whether arrows break when they hit the obstacle.</summary>
    public bool IsDangerous { get; init; }

    /// <summary>Whether the obstacle stops arrows.</summary>
    public bool IsTouchable { get; init; }

    public override bool DestroysArrow => IsDangerous;

    public override bool StopsArrow => IsTouchable;
}
