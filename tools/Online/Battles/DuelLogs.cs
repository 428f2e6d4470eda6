namespace Kelthorn.Tools.Online;

/// <summary>Log files of the games in each duel. They are only kept if there was a problem.</summary>
internal static class DuelLogs
{
    public static string Folder { get; } = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "kelthorn-duels")).FullName;

    /// <summary>Returns the path of a player's log file.</summary>
    public static string GetPath(int seed, int player) => Path.Combine(Folder, $"{seed}-{player}.txt");

    /// <summary>Deletes the log files of both players.</summary>
    public static void Delete(int seed)
    {
        for (int player = 0; player < 2; player++) File.Delete(GetPath(seed, player));
    }
}
