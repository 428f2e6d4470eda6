using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>A range, mostly of seconds.</summary>
public sealed record PairFloatSettings : SettingsRecord
{
    public required PairFloat Pair { get; init; }
}
