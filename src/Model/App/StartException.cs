namespace Kelthorn.App;

/// <summary>The game can't start, and the player can do something about it.</summary>
/// <param name="textKey">Of the sentence that tells him what.</param>
/// <param name="place">The file or folder that the sentence names.</param>
public sealed class StartException(string textKey, string place, Exception? cause = null) : Exception($"{textKey}: {place}. {cause?.Message}", cause)
{
    public string TextKey => textKey;

    public string Place => place;
}
