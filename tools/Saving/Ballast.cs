namespace Kelthorn.Tools.Saving;

/// <summary>Fills a small disk, so that the game can't save.</summary>
internal sealed class Ballast(string folder)
{
    /// <summary>Size of the largest disk that may be filled, in bytes. Prevents a normal disk from being filled by mistake.</summary>
    private const long LargestDisk = 64 * 1024 * 1024;

    private readonly string path = Path.Combine(folder, "ballast");

    /// <summary>Fills the disk almost completely.</summary>
    /// <param name="left">Approximate number of bytes to leave free.</param>
    public void Fill(int left)
    {
        if (new DriveInfo(folder).TotalSize > LargestDisk)
            throw new InvalidOperationException($"The disk of {folder} is too large to fill. Use a small, separate disk.");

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
