namespace Kelthorn.Tools.Online;

/// <summary>Temporary log files written by both clients of each duel.</summary>
internal static class DuelLogs
{
    public static string Folder { get; } = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "kelthorn-duels")).FullName;

    /// <summary>Returns the log file path for a player, 0 or 1, in the duel with the given seed.</summary>
    public static string GetPath(int seed, int player) => Path.Combine(Folder, $"{seed}-{player}.txt");

    /// <summary>Deletes both players' log files for the duel with the given seed.</summary>
    public static void Delete(int seed)
    {
        for (int player = 0; player < 2; player++) File.Delete(GetPath(seed, player));
    }
}
