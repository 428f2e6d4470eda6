using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Multiplayer;

/// <summary>Curves for a bot's aim wobble. Each shot uses one curve, which slightly changes the bot's aim and pull every frame.</summary>
public sealed record CurveSettings : SettingsRecord
{
    [MinLength(1)] public required IReadOnlyList<Curve> Curves { get; init; }

    [JsonIgnore] public int Count => Curves.Count;

    public Curve this[int index] => Curves[index];
}
