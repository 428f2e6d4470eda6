namespace Kelthorn.App;

/// <summary>Thrown when the game can't start because of a problem that the player can fix.</summary>
/// <param name="textKey">Localisation key of the message that tells the player what to do.</param>
/// <param name="place">Path of the file or folder named in the message.</param>
/// <param name="cause">The underlying exception, or null if there is none.</param>
public sealed class StartException(string textKey, string place, Exception? cause = null) : Exception($"{textKey}: {place}. {cause?.Message}", cause)
{
    public string TextKey => textKey;

    public string Place => place;
}
