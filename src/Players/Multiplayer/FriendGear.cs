namespace Kelthorn.Multiplayer;

/// <summary>Gives both players the same equipment in a duel between friends.</summary>
public static class FriendGear
{
    /// <summary>Returns a player's data with the equipment of the stronger player. Name, appearance and flag stay the same.</summary>
    /// <param name="player">Data of either player in the current session.</param>
    public static PlayerStartSyncData Equalize(PlayerStartSyncData player)
    {
        var session = MultiplayerStuff.I;
        var first = session.GetPlayerData(0);
        var second = session.GetPlayerData(1);
        var stronger = first.PlayerSTR >= second.PlayerSTR ? first : second;
        return stronger.PlayerSTR <= player.PlayerSTR ? player : player with
        {
            Arrowheads = stronger.Arrowheads,
            RandomArrowheads = stronger.RandomArrowheads,
            BowLevel = stronger.BowLevel,
            Heart = stronger.Heart,
            QuiverLevel = stronger.QuiverLevel,
            ShieldLevel = stronger.ShieldLevel,
        };
    }
}
