using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Where the arrow lies, seen from the body, for aims evenly from 0 to 1. The archer stands on the left.</summary>
public sealed record AimPoints : SettingsRecord
{
    [MinLength(2)] public required IReadOnlyList<Pos2D> Points { get; init; }

    /// <summary>For an archer who stands on the right.</summary>
    public Pos2D[] GetMirroredPoints() => [.. Points.Select(p => new Pos2D(-p.X, p.Y))];
}
