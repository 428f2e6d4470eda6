using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>A pair of numbers, usually the minimum and maximum of a duration in seconds.</summary>
public sealed record PairFloatSettings : SettingsRecord
{
    public required PairFloat Pair { get; init; }
}
