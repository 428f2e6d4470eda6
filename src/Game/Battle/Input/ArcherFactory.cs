using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Multiplayer;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Puts archers on the platforms, together with who moves them.</summary>
public static class ArcherFactory
{
    /// <summary>A player, or a bot that poses as one.</summary>
    public static ArcherController CreateFromStartData(Location location, PlayerStartSyncData data, ArcherControllerKind kind, object setup) =>
        throw new NotImplementedException();

    /// <summary>An archer with everything given.</summary>
    public static ArcherController CreateArcher(
        string name, Location location, float health, float shield, BowParams bow, CustomizationParams look, int arrowLevel, float expBonus,
        IReadOnlyList<QuiverEntry> arrows, SKImage flag, ArcherControllerKind kind, object setup) =>
        throw new NotImplementedException();

    /// <summary>A doll.</summary>
    /// <param name="template">Below "Prefabs/Archers/".</param>
    public static ArcherController CreateTarget(
        string name, Location location, IReadOnlyList<QuiverEntry> arrows, SKImage flag, BotSetup setup, float health, float shield, float expBonus, BowParams bow,
        ShieldSize shieldSize, string template) =>
        throw new NotImplementedException();
}
