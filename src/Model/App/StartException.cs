namespace Kelthorn.App;

/// <summary>Thrown when the game can't start because of a problem that the player can fix.</summary>
/// <param name="textKey">Key of the text that tells the player what to do.</param>
/// <param name="place">Path of the file or folder that the text names.</param>
/// <param name="cause">The exception that revealed the problem, or null.</param>
public sealed class StartException(string textKey, string place, Exception? cause = null) : Exception($"{textKey}: {place}. {cause?.Message}", cause)
{
    public string TextKey => textKey;

    public string Place => place;
}
