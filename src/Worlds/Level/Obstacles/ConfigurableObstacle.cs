namespace Kelthorn.Level;

/// <summary>A <see cref="DestroyableObstacle"/> whose template says what it does to arrows.</summary>
public sealed class ConfigurableObstacle : DestroyableObstacle
{
    /// <summary>Arrows break on it.</summary>
    public bool IsDangerous { get; init; }

    /// <summary>Arrows end their flight at it.</summary>
    public bool IsTouchable { get; init; }

    public override bool DestroysArrow => IsDangerous;

    public override bool StopsArrow => IsTouchable;
}
