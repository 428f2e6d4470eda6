namespace Kelthorn.Multiplayer;

/// <summary>Will find the player an opponent; so far it knows where he stands.</summary>
public static class MatchmakingManager
{
    /// <summary>The player's side in the coming battle: 0 left, 1 right.</summary>
    public static byte PlayerSide { get; set; }
}
