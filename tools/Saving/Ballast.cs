namespace Kelthorn.Tools.Saving;

/// <summary>Takes up the room on a small disk.</summary>
internal sealed class Ballast(string folder)
{
    private const long LargestDisk = 64 * 1024 * 1024;
    private readonly string path = Path.Combine(folder, "ballast");

    /// <param name="left">Bytes that stay free, more or less.</param>
    public void Fill(int left)
    {
        if (new DriveInfo(folder).TotalSize > LargestDisk) throw new InvalidOperationException($"The disk of {folder} is too large to be filled: give it a small one of its own.");
        using var file = File.OpenHandle(path, FileMode.OpenOrCreate, FileAccess.Write);
        var piece = new byte[4096];
        try
        {
            while (true) RandomAccess.Write(file, piece, RandomAccess.GetLength(file));
        }
        catch (IOException)
        {
            RandomAccess.SetLength(file, Math.Max(0, RandomAccess.GetLength(file) - left));
        }
    }
}
