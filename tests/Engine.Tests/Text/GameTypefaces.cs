using SkiaSharp;

namespace Kelthorn.Engine.Tests;

/// <summary>Registers the game's own typefaces for all tests in this project.</summary>
[SetUpFixture]
public sealed class GameTypefaces
{
    [OneTimeSetUp]
    public void Register()
    {
        Typefaces.Register(Typefaces.Regular, Open("Wispling-Regular.ttf"));
        Typefaces.Register(Typefaces.Heavy, Open("Wispling-Black.ttf"));
    }

    private static SKTypeface Open(string file) => SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Fonts", file));
}
