using System.Security.Cryptography;

namespace Kelthorn.Sound;

/// <summary>
/// Disk cache for synthesised sounds. Each version of this library and its sound files has its own folder. Old folders are deleted once no
/// running game client uses them. If the disk is nearly full or read-only, sounds are synthesised again on every run.
/// </summary>
internal sealed class SoundDiskCache
{
    private const int HashBytes = 8;

    /// <summary>Minimum free disk space in bytes. Below it, nothing is cached, so that the player's progress can still be saved.</summary>
    private const long MinFreeBytes = 256L << 20;

    private readonly string folder;
    private FileStream? lockFile;                           // kept open to stop other game clients from deleting the folder

    /// <param name="parent">Folder that contains the cache folders of all versions. Created if it doesn't exist.</param>
    /// <param name="sourceFolder">Folder with the text files that the sounds are synthesised from.</param>
    public SoundDiskCache(string parent, string sourceFolder)
    {
        folder = Path.Combine(parent, GetVersionName(sourceFolder));

        // If this fails, no sounds can be saved, and every run synthesises them again.
        IgnoreFileErrors(() =>
        {
            Directory.CreateDirectory(folder);
            lockFile = new(GetLockPath(folder), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read);
        });

        Clear(parent);
    }

    /// <summary>Whether an exception means that a file or folder couldn't be accessed.</summary>
    public static bool IsFileError(Exception error) => error is IOException or UnauthorizedAccessException;

    /// <summary>
    /// Deletes the cache folders of all versions, except those in use by a running game client. Leaves other files alone.
    /// </summary>
    public static void Clear(string parent)
    {
        if (!Directory.Exists(parent)) return;
        IgnoreFileErrors(() =>
        {
            foreach (string version in Directory.GetDirectories(parent).Where(IsVersionFolder))
                IgnoreFileErrors(() => DeleteVersion(version));
            if (!Directory.EnumerateFileSystemEntries(parent).Any()) Directory.Delete(parent);
        });
    }

    /// <summary>Returns a sound from the cache, or synthesises it and adds it to the cache.</summary>
    /// <param name="name">Sound name including the version number, such as "BirdHit.7". Used as the file name.</param>
    /// <param name="end">
    /// Audio frame at which the sound loops or the next tune can begin, or null for the full length. See <see cref="SoundBuffer.End"/>.
    /// </param>
    /// <param name="compute">Called to synthesise the sound if it isn't cached, or if its file can't be read later.</param>
    public SoundBuffer Get(string name, int? end, Func<SoundBuffer> compute)
    {
        string path = Path.Combine(folder, name);
        SoundBuffer? sound = null;
        try
        {
            if (SoundFile.Open(path) is { } file) return new(file, end, compute);

            sound = compute();
            bool hasFailed = sound.Frames == 0;             // the next run may succeed, so don't cache this
            if (hasFailed || !HasFreeSpace()) return sound;
            return new(SoundFile.Write(path, sound), end, compute);
        }
        catch (Exception error) when (IsFileError(error)) { return sound ?? compute(); }
    }

    /// <summary>Whether the disk has enough free space. Assumed to be true for network folders, which don't report it.</summary>
    private bool HasFreeSpace()
    {
        try { return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace > MinFreeBytes; }
        catch (ArgumentException) { return true; }
    }

    /// <summary>Runs an action and ignores file access errors.</summary>
    private static void IgnoreFileErrors(Action action)
    {
        try { action(); }
        catch (Exception error) when (IsFileError(error)) { }
    }

    private static bool IsVersionFolder(string folder) => Path.GetFileName(folder) is { Length: 2 * HashBytes } name && name.All(char.IsAsciiHexDigitUpper);

    /// <summary>Deletes the cache folder of a version. Throws an exception if a running game client is using it.</summary>
    private static void DeleteVersion(string version)
    {
        File.Open(GetLockPath(version), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None).Dispose();      // throws if a client has the file open
        Directory.Delete(version, recursive: true);
    }

    private static string GetLockPath(string version) => Path.Combine(version, "in use");

    /// <summary>Returns a folder name that changes whenever this library or one of the sound files changes.</summary>
    private static string GetVersionName(string sourceFolder)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(SoundDiskCache).Module.ModuleVersionId.ToByteArray());
        foreach (string sourceFile in Directory.GetFiles(sourceFolder).Order(StringComparer.Ordinal)) hash.AppendData(File.ReadAllBytes(sourceFile));
        return Convert.ToHexString(hash.GetHashAndReset(), 0, HashBytes);
    }
}
