function OnInit()
	play(self, "Effect_Moon_Rabbit")
end
