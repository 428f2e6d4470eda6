using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Arrow positions on the bow for the full range of aim directions. Used to predict shots.</summary>
public sealed record AimPoints : SettingsRecord
{
    /// <summary>
    /// Arrow positions relative to an archer on the left, in world units. The entries cover evenly spaced aims, from 0 (straight down) to 1
    /// (straight up).
    /// </summary>
    [MinLength(2)] public required IReadOnlyList<Pos2D> Points { get; init; }

    /// <summary>Returns the arrow positions relative to an archer on the right.</summary>
    public Pos2D[] GetMirroredPoints() => [.. Points.Select(p => new Pos2D(-p.X, p.Y))];
}
