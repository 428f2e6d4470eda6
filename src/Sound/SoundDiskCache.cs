using System.Security.Cryptography;

namespace Kelthorn.Sound;

/// <summary>
/// Finished sounds on the disk: a machine makes each of them once. Other books or another version of this library have a folder of their own, and former ones go
/// as soon as no game uses them. Where nothing can be written, or little room is left, each run makes its own.
/// </summary>
internal sealed class SoundDiskCache
{
    private const int HashBytes = 8;

    /// <summary>Bytes that stay free on the disk: what the player earns may have to find room there, too.</summary>
    private const long Spare = 256L << 20;

    private readonly string folder;
    private FileStream? use;                                // open as long as the game runs

    /// <param name="parent">Made if it isn't there.</param>
    /// <param name="books">Folder of what the sounds are made from.</param>
    public SoundDiskCache(string parent, string books)
    {
        folder = Path.Combine(parent, VersionOf(books));
        Try(() =>                                           // if it fails, no sound will be written either
        {
            Directory.CreateDirectory(folder);
            use = new(DoorOf(folder), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read);
        });
        Clear(parent);
    }

    public static bool IsRefused(Exception error) => error is IOException or UnauthorizedAccessException;

    /// <inheritdoc cref="SoundBank.Clear"/>
    public static void Clear(string parent)
    {
        if (!Directory.Exists(parent)) return;
        Try(() =>
        {
            foreach (string version in Directory.GetDirectories(parent).Where(IsVersion)) Try(() => Remove(version));
            if (!Directory.EnumerateFileSystemEntries(parent).Any()) Directory.Delete(parent);
        });
    }

    /// <param name="name">With its version.</param>
    /// <param name="end">See <see cref="SoundBuffer.End"/>.</param>
    /// <param name="make">Makes it if it isn't there, or no longer.</param>
    public SoundBuffer Get(string name, int? end, Func<SoundBuffer> make)
    {
        string path = Path.Combine(folder, name);
        SoundBuffer? made = null;
        try
        {
            if (SoundFile.Open(path) is { } file) return new(file, end, make);
            made = make();
            if (made.Frames == 0 || !HasRoom()) return made;        // if it failed, it may not the next time
            return new(SoundFile.Write(path, made), end, make);
        }
        catch (Exception error) when (IsRefused(error)) { return made ?? make(); }
    }

    /// <summary>A folder on another machine doesn't tell.</summary>
    private bool HasRoom()
    {
        try { return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace > Spare; }
        catch (ArgumentException) { return true; }
    }

    private static void Try(Action action)
    {
        try { action(); }
        catch (Exception error) when (IsRefused(error)) { }
    }

    private static bool IsVersion(string folder) => Path.GetFileName(folder) is { Length: 2 * HashBytes } name && name.All(char.IsAsciiHexDigitUpper);

    private static void Remove(string version)
    {
        File.Open(DoorOf(version), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None).Dispose();      // fails while a game uses it
        Directory.Delete(version, recursive: true);
    }

    private static string DoorOf(string version) => Path.Combine(version, "in use");

    private static string VersionOf(string books)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(SoundDiskCache).Module.ModuleVersionId.ToByteArray());
        foreach (string book in Directory.GetFiles(books).Order(StringComparer.Ordinal)) hash.AppendData(File.ReadAllBytes(book));
        return Convert.ToHexString(hash.GetHashAndReset(), 0, HashBytes);
    }
}
