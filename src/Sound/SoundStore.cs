using System.Security.Cryptography;

namespace Kelthorn.Sound;

/// <summary>
/// Finished sounds on the disk: a machine makes each of them once, and only what is heard comes into memory. When the books or this library change, all are made
/// anew. Where nothing can be written, each run makes its own.
/// </summary>
internal sealed class SoundStore
{
    private readonly string folder;

    /// <param name="parent">For this alone; made if it isn't there.</param>
    /// <param name="books">Folder of what the sounds are made from.</param>
    public SoundStore(string parent, string books)
    {
        folder = Path.Combine(parent, VersionOf(books));
        try
        {
            if (Directory.Exists(folder)) return;
            if (Directory.Exists(parent)) Directory.Delete(parent, recursive: true);
            Directory.CreateDirectory(folder);
        }
        catch (Exception error) when (IsRefused(error)) { }     // neither will a sound be written
    }

    /// <param name="name">With its version.</param>
    /// <param name="end">See <see cref="Recording.End"/>.</param>
    /// <param name="make">Makes it if it isn't there.</param>
    public Recording Get(string name, int? end, Func<Recording> make)
    {
        string file = Path.Combine(folder, name), fresh = file + ".new";
        try
        {
            if (new FileInfo(file) is not { Exists: true, Length: > 0 })        // a power failure may leave an empty one
            {
                File.WriteAllBytes(fresh, make().Bytes);
                File.Move(fresh, file, overwrite: true);        // so that none is ever there in part
            }
            return new(file, end);
        }
        catch (Exception error) when (IsRefused(error)) { return make(); }
    }

    private static bool IsRefused(Exception error) => error is IOException or UnauthorizedAccessException;

    private static string VersionOf(string books)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(SoundStore).Module.ModuleVersionId.ToByteArray());
        foreach (string book in Directory.GetFiles(books).Order(StringComparer.Ordinal)) hash.AppendData(File.ReadAllBytes(book));
        return Convert.ToHexString(hash.GetHashAndReset(), 0, 8);
    }
}
