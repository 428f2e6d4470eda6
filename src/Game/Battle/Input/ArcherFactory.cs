using Kelthorn.Engine;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>Puts archers on the platforms, together with who moves them.</summary>
public static class ArcherFactory
{
    /// <summary>A player, or a bot that poses as one.</summary>
    /// <param name="setup"><see cref="InputSetup"/> or <see cref="BotSetup"/>.</param>
    public static ArcherController CreateFromStartData(Location location, PlayerStartSyncData data, ArcherControllerKind kind, object setup) =>
        throw new NotImplementedException();

    /// <summary>An archer with everything given.</summary>
    public static ArcherController CreateArcher(ArcherSetup archer, ArcherControllerKind kind, object setup) => throw new NotImplementedException();

    /// <summary>A doll.</summary>
    /// <param name="template">Below "Prefabs/Archers/".</param>
    public static ArcherController CreateTarget(ArcherSetup archer, BotSetup setup, string template) => throw new NotImplementedException();

    /// <summary>Hands an archer over to somebody else.</summary>
    public static ArcherController AttachController(SceneObject body, Archer archer, ArcherControllerKind kind, object setup) => throw new NotImplementedException();
}
