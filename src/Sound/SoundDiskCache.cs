using System.Security.Cryptography;

namespace Kelthorn.Sound;

/// <summary>
/// Disk cache for computed sounds, so that each machine computes them only once. Every version of the sound files and of this library has
/// its own folder. Old folders are deleted once no game uses them. If the disk is nearly full or read-only, sounds are computed again on
/// every run.
/// </summary>
internal sealed class SoundDiskCache
{
    private const int HashBytes = 8;

    /// <summary>Disk space, in bytes, that the cache leaves free so that there is always room to save the player's progress.</summary>
    private const long Spare = 256L << 20;

    private readonly string folder;
    private FileStream? use;                                // kept open so that no other game deletes the folder

    /// <param name="parent">Folder that contains the caches of all versions. It is created if it doesn't exist.</param>
    /// <param name="books">Folder with the text files that the sounds are computed from.</param>
    public SoundDiskCache(string parent, string books)
    {
        folder = Path.Combine(parent, VersionOf(books));

        // If this fails, no sounds can be saved, and every run computes them again.
        Try(() =>
        {
            Directory.CreateDirectory(folder);
            use = new(DoorOf(folder), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read);
        });

        Clear(parent);
    }

    /// <summary>Whether an exception means that a file or folder couldn't be accessed.</summary>
    public static bool IsRefused(Exception error) => error is IOException or UnauthorizedAccessException;

    /// <inheritdoc cref="SoundBank.Clear"/>
    public static void Clear(string parent)
    {
        if (!Directory.Exists(parent)) return;
        Try(() =>
        {
            foreach (string version in Directory.GetDirectories(parent).Where(IsVersion))
                Try(() => Remove(version));
            if (!Directory.EnumerateFileSystemEntries(parent).Any()) Directory.Delete(parent);
        });
    }

    /// <summary>Returns a sound from the cache, or computes it and adds it to the cache.</summary>
    /// <param name="name">Name of the sound, with its version number.</param>
    /// <param name="end">Value of <see cref="SoundBuffer.End"/>, or null for the full length.</param>
    /// <param name="make">Computes the sound if it isn't in the cache, or if its file can't be read later.</param>
    public SoundBuffer Get(string name, int? end, Func<SoundBuffer> make)
    {
        string path = Path.Combine(folder, name);
        SoundBuffer? made = null;
        try
        {
            if (SoundFile.Open(path) is { } file) return new(file, end, make);

            made = make();
            bool hasFailed = made.Frames == 0;              // the next run may succeed, so don't cache this
            if (hasFailed || !HasRoom()) return made;
            return new(SoundFile.Write(path, made), end, make);
        }
        catch (Exception error) when (IsRefused(error)) { return made ?? make(); }
    }

    /// <summary>Whether the disk has enough free space. Assumed to be true for network folders, which don't report it.</summary>
    private bool HasRoom()
    {
        try { return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace > Spare; }
        catch (ArgumentException) { return true; }
    }

    /// <summary>Runs an action and ignores errors in accessing files.</summary>
    private static void Try(Action action)
    {
        try { action(); }
        catch (Exception error) when (IsRefused(error)) { }
    }

    private static bool IsVersion(string folder) => Path.GetFileName(folder) is { Length: 2 * HashBytes } name && name.All(char.IsAsciiHexDigitUpper);

    /// <summary>Deletes the folder of a version. Fails if a game is using it.</summary>
    private static void Remove(string version)
    {
        File.Open(DoorOf(version), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None).Dispose();      // throws if a game has the file open
        Directory.Delete(version, recursive: true);
    }

    private static string DoorOf(string version) => Path.Combine(version, "in use");

    /// <summary>Returns a folder name that changes whenever this library or one of the sound files changes.</summary>
    private static string VersionOf(string books)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(SoundDiskCache).Module.ModuleVersionId.ToByteArray());
        foreach (string book in Directory.GetFiles(books).Order(StringComparer.Ordinal)) hash.AppendData(File.ReadAllBytes(book));
        return Convert.ToHexString(hash.GetHashAndReset(), 0, HashBytes);
    }
}
