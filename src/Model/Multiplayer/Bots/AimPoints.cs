using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Positions of the arrow on the bow for every direction an archer can aim in.</summary>
public sealed record AimPoints : SettingsRecord
{
    /// <summary>
    /// Positions relative to an archer on the left, in world units. The aims are evenly spaced from 0 (straight down) to 1 (straight up).
    /// </summary>
    [MinLength(2)] public required IReadOnlyList<Pos2D> Points { get; init; }

    /// <summary>Returns the positions for an archer on the right.</summary>
    public Pos2D[] GetMirroredPoints() => [.. Points.Select(p => new Pos2D(-p.X, p.Y))];
}
