namespace Kelthorn.Tools.Online;

/// <summary>What both games of a duel have logged. It is kept where something was wrong.</summary>
internal static class DuelLogs
{
    public static string Folder { get; } = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "kelthorn-duels")).FullName;

    public static string Of(int seed, int player) => Path.Combine(Folder, $"{seed}-{player}.txt");

    public static void Drop(int seed)
    {
        for (int player = 0; player < 2; player++) File.Delete(Of(seed, player));
    }
}
