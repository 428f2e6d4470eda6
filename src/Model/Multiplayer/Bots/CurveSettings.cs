using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Multiplayer;

/// <summary>How the hand of a bot wanders from its aim: one of these curves over the time of aiming.</summary>
public sealed record CurveSettings : SettingsRecord
{
    [MinLength(1)] public required IReadOnlyList<Curve> Curves { get; init; }

    [JsonIgnore] public int Count => Curves.Count;

    public Curve this[int index] => Curves[index];
}
