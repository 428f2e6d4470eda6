using Kelthorn.App;

namespace Kelthorn.Desktop.Tests;

/// <summary>Tests that only one instance of the game can use a data folder at a time. Two would overwrite each other's progress.</summary>
public sealed class FolderLockTest
{
    private string folder = "";

    [SetUp]
    public void SetUp() => folder = Directory.CreateTempSubdirectory("kelthorn-lock-").FullName;

    [TearDown]
    public void TearDown() => Directory.Delete(folder, recursive: true);

    [Test]
    public async Task ASecondGameBringsTheFirstToTheFront([Values] bool isConfirmed)
    {
        using var first = FolderLock.Open(folder)!;
        Assert.That(first.IsFocusRequested, Is.False);
        var second = Task.Run(() => FolderLock.Open(folder));
        Assert.That(() => first.IsFocusRequested, Is.True.After(30_000, 10));
        if (isConfirmed)
        {
            first.ConfirmFocus();
            Assert.That(await second, Is.Null);
        }
        else Assert.That(async () => await second, Throws.TypeOf<StartException>().With.Property("TextKey").EqualTo("lbl_start_twice"));
        Assert.That(first.IsFocusRequested, Is.False);
    }

    /// <summary>
    /// The second instance of the game writes a file to ask the first one to come to the front. It must be able to start even if a virus
    /// scanner has that file open.
    /// </summary>
    [Test]
    public async Task AFolderIsFreeAsSoonAsTheFirstGameHasEnded([Values] bool isScanned)
    {
        var first = FolderLock.Open(folder)!;
        var second = Task.Run(() => FolderLock.Open(folder));
        Assert.That(() => first.IsFocusRequested, Is.True.After(30_000, 10));
        await Task.Delay(20);                               // the second instance may still be writing the file
        using (isScanned ? File.Open(Path.Combine(folder, "call"), FileMode.Open, FileAccess.Read, FileShare.None) : null)
        {
            first.Dispose();
            await Task.Delay(300);
        }
        using var next = await second;
        Assert.That(next, Is.Not.Null);
    }

    [Test]
    public void TheGameDoesNotStartIfItCannotSave()
    {
        string file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        Assert.That(() => FolderLock.Open(Path.Combine(file, "data")), Throws.TypeOf<StartException>().With.Property("TextKey").EqualTo("lbl_start_folder"));
    }
}
