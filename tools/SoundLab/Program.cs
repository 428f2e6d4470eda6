using Kelthorn.Tools.SoundLab;

var names = args.Skip(1).ToArray();
switch (args.FirstOrDefault())
{
    case "look": new Workshop().Look(names); break;
    case "play": new Workshop().Play(names); break;
    case "roll": new Workshop().DrawScore(names); break;
    case "check": new Workshop().Check(names); break;
    case "tuning": new Workshop().Tune(); break;
    case "mask": new Workshop().Mask(); break;
    case "scenes": new Workshop().PlayScenes(names.FirstOrDefault()); break;
    case "make": new Workshop().MakeAll(); break;
    case "heard" when names is [var log, var recording]: return new Workshop().Hear(log, recording) ? 0 : 1;
    case "facts": foreach (var file in names) Console.WriteLine(Facts.Line(Path.GetFileName(file), Wav.Read(file))); break;
    default:
        Console.Error.WriteLine("""
            look NAME...      some effects ("Wispling*" too): their numbers, a picture (look.png) and a wav file each
            play NAME...      some tunes: loudness by section and player, a picture (look.png) and a wav file each
            roll NAME         a score as a picture (look.png)
            check [NAME...]   what a strict teacher says of the scores
            tuning            how many cents each instrument is off
            mask              how well each effect is heard over the music
            scenes [WORLD]    a duel and a visit to the menu as a player hears them
            make              all effects, tunes and scenes as wav files, with sheet.png and facts.txt
            facts FILE...     the same numbers for wav files (16 bit, stereo, 48 kHz)
            heard LOG FILE    whether a recording of the running game has all that its log names, and in time
            All files go to the folder "out".
            """);
        return 1;
}
return 0;
