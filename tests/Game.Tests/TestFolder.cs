namespace Kelthorn.Tests;

internal static class TestFolder
{
    /// <summary>Removes all that a game has left, whose last save may still be on its way.</summary>
    public static void Remove(string folder)
    {
        for (int left = 200; ; left--)
            try
            {
                Directory.Delete(folder, recursive: true);
                return;
            }
            catch (IOException) when (left > 0) { Thread.Sleep(10); }
    }
}
