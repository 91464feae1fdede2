using Magpie.Desktop;

try
{
    return args is ["look", ..] ? Look.Run(args[1..]) : Play.Run();
}
catch (StartException trouble)
{
    Console.Error.WriteLine(trouble.Message);
    return 1;
}
