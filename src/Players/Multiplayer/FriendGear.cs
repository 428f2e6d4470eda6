namespace Kelthorn.Multiplayer;

/// <summary>In a duel of friends both have the weapons of the stronger one.</summary>
public static class FriendGear
{
    /// <param name="player">One of the two. He stays himself: his name, his look and his flag are his own.</param>
    public static PlayerStartSyncData Equalize(PlayerStartSyncData player)
    {
        var session = MultiplayerStuff.I;
        var strongest = session.GetPlayerData(0).PlayerSTR >= session.GetPlayerData(1).PlayerSTR ? session.GetPlayerData(0) : session.GetPlayerData(1);
        return strongest.PlayerSTR <= player.PlayerSTR ? player : player with
        {
            Arrowheads = strongest.Arrowheads,
            RandomArrowheads = strongest.RandomArrowheads,
            BowLevel = strongest.BowLevel,
            Heart = strongest.Heart,
            QuiverLevel = strongest.QuiverLevel,
            ShieldLevel = strongest.ShieldLevel,
        };
    }
}
