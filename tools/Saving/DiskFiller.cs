namespace Kelthorn.Tools.Saving;

/// <summary>Fills a small disk to make the game's saves fail.</summary>
internal sealed class DiskFiller(string folder)
{
    /// <summary>Size of the largest disk that may be filled, in bytes. Prevents a normal disk from being filled by mistake.</summary>
    private const long MaxDiskBytes = 64 * 1024 * 1024;

    private readonly string path = Path.Combine(folder, "ballast");

    /// <summary>Fills the disk almost completely.</summary>
    /// <param name="freeBytes">Approximate number of bytes to leave free.</param>
    public void Fill(int freeBytes)
    {
        if (new DriveInfo(folder).TotalSize > MaxDiskBytes)
            throw new InvalidOperationException($"The disk of {folder} is too large to fill. Use a small, separate disk.");

        using var file = File.OpenHandle(path, FileMode.OpenOrCreate, FileAccess.Write);
        var block = new byte[4096];
        try
        {
            while (true) RandomAccess.Write(file, block, RandomAccess.GetLength(file));
        }
        catch (IOException)
        {
            RandomAccess.SetLength(file, Math.Max(0, RandomAccess.GetLength(file) - freeBytes));
        }
    }
}
