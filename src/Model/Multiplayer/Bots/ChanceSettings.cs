using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Multiplayer;

public sealed record ChanceSettings : SettingsRecord
{
    [Range(0.0, 1.0)] public required float Chance { get; init; }
}
