namespace Kelthorn.Battle;

/// <summary>Whoever moves an archer by himself, as the archer sees him.</summary>
public interface IBot
{
    /// <summary>He can't go on for a moment: he has been struck by electricity.</summary>
    void Pause();

    void Resume();

    /// <summary>For good.</summary>
    void Stop();
}
